import { cached } from '@core/reactive/cached';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { addHours } from '@lib/dates/instant';
import { chunk } from '@lib/lists/chunk';
import { sortByDescending } from '@lib/lists/sort-by';
import { Clock } from '@platform/clock/clock';

type Estimate = RecordOf<'equipment-location-estimate'>;

const PIECES_PER_REQUEST = 10;
const LOOK_BACK_HOURS = 24;

/** Finds where machines were last seen. */
export class EquipmentLocation extends Service {
  /** Returns the newest positions of some machines. A machine that was not seen in the last 24 hours is left out. */
  readonly fetchEquipmentLastKnownLocationEstimateTask = task(
    this,
    { policy: 'enqueue' },
    function* (equipmentIds: readonly string[]): Flow<Estimate[]> {
      const estimates: Estimate[] = [];

      for (const ids of chunk(equipmentIds, PIECES_PER_REQUEST)) {
        const page = yield* this.use(QueryAll).perform('equipment-location-estimate', {
          filter: {
            equipment: ids.join(','),
            earliest_event_at: addHours(this.use(Clock).now(), -LOOK_BACK_HOURS).toISOString(),
          },
          include: 'equipment,equipment.last-equipment-location-event',
          sort: '-as-of',
          page: { limit: PIECES_PER_REQUEST },
          loadSinglePage: true,
        });
        estimates.push(...page);
      }

      return estimates;
    },
  );

  /** The newest known position of each machine, by the machine's id. */
  @cached get equipmentLastKnownLocationEstimates(): ReadonlyMap<string | null, Estimate> {
    const known = this.use(Store)
      .peekAll('equipment-location-estimate')
      .filter((estimate) => estimate.isLocationKnown);

    const oldestFirst = sortByDescending(known, 'asOf').toReversed();

    return new Map(oldestFirst.map((estimate) => [estimate.equipmentId, estimate]));
  }
}
