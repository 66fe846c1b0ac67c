import { errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { MonitoredPlan } from '../records/monitored-plan';
import type { MonitoredMaterial } from '../records/monitored-plan-parts';

type Lookup =
  | { match: RecordOf<'material-mix-design-match'> }
  | { errors: ReturnType<typeof errorObjectsOf> };

/** Looks up the mix designs of a plan's materials, each only once. Keep it outside the panel, which may close and open again. */
export class MixMatches extends ViewState<{ plan: MonitoredPlan }> {
  /** The results, by the id of the plan's material. Null while a lookup is running. */
  @tracked accessor lookups: Readonly<Record<string, Lookup | null>> = {};

  readonly fetchMissing = (): void => {
    for (const material of this.props.plan.jobProductionPlanMaterialTypes) {
      const lookup = this.lookups[material.id];
      if (lookup === undefined || (lookup && 'errors' in lookup)) this.fetchTask.start(material);
    }
  };

  private readonly fetchTask = task(
    this,
    function* ({ id, materialTypeId, materialSiteId }: MonitoredMaterial): Flow {
      const keep = (lookup: Lookup | null) => (this.lookups = { ...this.lookups, [id]: lookup });
      const match = this.use(Store).create('material-mix-design-match', {
        asOf: this.props.plan.startAt,
        materialTypeId,
      });

      match.setIdsOf('materialSites', materialSiteId ? [materialSiteId] : []);
      keep(null);

      try {
        yield* saveValues(match, {}, { include: 'material-mix-designs' });
        keep({ match });
      } catch (failure) {
        keep({ errors: errorObjectsOf(failure) });
      }
    },
  );
}
