import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import { type Flow, unlinked } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { addDays, endOfDay, startOfDay } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const QUIET_MS = 2000;
const LOOK_BACK_DAYS = 10;

const LATEST_FIRST = {
  sort: '-destination-at-max',
  // oxfmt-ignore
  include: [
    'equipment', 'broker', 'destination', 'inbound-requirement', 'inbound-requirement.job-production-plan',
    'stop-requirements', 'stop-requirements.requirement', 'stop-requirements.stop', 'stop-requirements.stop.stop-completion',
  ],
};

/** Loads the latest moves of machines. The rows of a list each add an id, and all ids go out in one request. */
export class EquipmentLatestScheduledMovementFetcher extends Service {
  private readonly pendingIds = new Set<string>();

  addEquipmentIdsToFetchLatestScheduledMovement(equipmentIds: readonly string[]): void {
    for (const id of equipmentIds) this.pendingIds.add(id);
    this.fetchMovementRequirementsForEquipmentsTask.start();
  }

  *fetchLastScheduledMovementForEquipment(
    equipmentId: Maybe<string>,
  ): Flow<RecordOf<'equipment-movement-requirement'> | undefined> {
    if (!equipmentId) return undefined;
    this.pendingIds.add(equipmentId);

    const [latest] = yield* this.use(QueryAll).perform('equipment-movement-requirement', {
      ...LATEST_FIRST,
      filter: { equipment: equipmentId },
      page: { limit: 1 },
      loadSinglePage: true,
    });

    return latest;
  }

  private readonly fetchMovementRequirementsForEquipmentsTask = task(
    this,
    { policy: 'restartable' },
    function* (): Flow {
      if (this.pendingIds.size === 0) return;
      yield* sleep(QUIET_MS);

      unlinked(() => this.runQueryTask.start([...this.pendingIds]));
      this.pendingIds.clear();
    },
  );

  private readonly runQueryTask = task(this, { policy: 'enqueue' }, function* (ids: readonly string[]): Flow {
    const zone = this.use(NavHierarchy).branchTimeZoneId;
    const today = this.use(DateTimeFormatter).today(zone);

    yield* this.use(QueryAll).perform('equipment-movement-requirement', {
      ...LATEST_FIRST,
      filter: {
        equipment: ids.join(','),
        'origin-at-min-min': startOfDay(addDays(today, -LOOK_BACK_DAYS), zone).toISOString(),
        'origin-at-min-max': endOfDay(today, zone).toISOString(),
      },
    });
  });
}
