import { Route } from '@core/router/route';
import { modelTask, type ModelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { MIX_DESIGN_META } from '@features/materials/mix-designs/mix-designs';
import { type MaterialType, MATERIAL_TYPE_SHOW_INCLUDES } from '@records/materials/material-type';
import { pageTitle } from '@session/layout/title-bar';

/** Loads a type for its page and the screens beneath it. The suppliers' and the administrators' pages share this route. */
export class MaterialTypeRoute extends Route {
  override behaviours = [
    pageTitle(() => (this.supplierId ? this.modelTask.value?.name : this.modelTask.value?.displayName)),
  ];

  get supplierId(): string | undefined {
    return this.params.material_supplier_id;
  }

  override modelTask: ModelTask<MaterialType> = modelTask(this, function* () {
    const type = yield* this.use(Store).find('material-type', this.param('material_type_id'), {
      reload: true,
      filter: this.supplierId ? { 'for-material-suppliers': this.supplierId } : undefined,
      include: MATERIAL_TYPE_SHOW_INCLUDES.join(','),
      meta: { material_type: 'can_delete', ...MIX_DESIGN_META },
    });
    yield* type.load('materialMixDesigns');

    return type;
  });
}
