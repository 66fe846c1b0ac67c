import { lazy } from '@core/reactive/lazy';
import { belongsTo, string, dateTime, meta, transformed } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { orIfRefused } from '@data/loading/or-if-refused';
import { integerIds } from '@data/records/integer-ids';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';
import { asMix, type MixComponent, withPercentages } from './mix';

/** The recipe of a mixed material. It applies to some sites, for some time. */
export class MaterialMixDesign extends record('material-mix-design', {
  description: string,
  mix: transformed<readonly MixComponent[]>(asMix, { default: () => [] }),
  startAt: dateTime,
  endAt: dateTime,
  materialSiteIds: integerIds,
  materialType: belongsTo('material-type', { inverse: 'materialMixDesigns' }),
  meta: meta<{ can_delete: boolean; material_sites: { id: number; name: string }[] }>(),
}) {
  /** The components with their shares. `materialType` is undefined until it is loaded, and if the server does not list it. */
  get components() {
    return withPercentages(this.mix).map((component) => ({
      ...component,
      materialType: this.use(Store).peek('material-type', component.materialTypeId),
    }));
  }

  @lazy get waitForMaterialTypeLoadingCompletionTask() {
    return task(this, function* (): Flow {
      const store = this.use(Store);
      const missing = this.mix.filter(({ materialTypeId }) => !store.peek('material-type', materialTypeId));

      // The server may no longer list the type of a component. The others still show.
      yield* all(
        missing.map(({ materialTypeId }) =>
          spawn(this, () => orIfRefused(store.find('material-type', materialTypeId), null)),
        ),
      );
    });
  }
}
