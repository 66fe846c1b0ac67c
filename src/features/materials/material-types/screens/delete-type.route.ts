import { Route } from '@core/router/route';
import { modelTask, type ModelTask } from '@data/loading/model-task';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { MaterialType } from '@records/materials/material-type';
import { MaterialTypeRoute } from './material-type.route';

export class DeleteTypeRoute extends Route {
  override modelTask: ModelTask<MaterialType> = modelTask(this, function* () {
    const type = yield* this.enclosing(MaterialTypeRoute).modelTask.wait();

    if (!type.canDelete) {
      this.use(FlashMessages).warning('Material Type cannot be deleted.');
      this.replaceWith('~material-types.show');
    }
    return type;
  });
}
