import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';

/**
 * Moves the plans' shifts to the lineup that the plans are on now. Otherwise, the trucks would go out with the former lineup.
 * This runs in the background, because most plans had no lineup before.
 */
export function bringShiftsAlong(
  owner: Pick<Owner, 'use'>,
  lineupId: string,
  planIds: readonly string[],
): void {
  const bringTask = task(owner.use(Store), function* (): Flow {
    const load = owner.use(QueryAll).byIds('lineup-view-only.job-production-plan', planIds, {
      include: 'jobs.job-schedule-shifts.lineup-job-schedule-shift.lineup',
    });
    const plans = yield* orIfFailed(load, undefined);
    if (!plans) {
      const message = 'Trucks that were lined up elsewhere could not be read, and may still wait there.';
      owner.use(FlashMessages).warning(message);
      return;
    }

    const shifts = plans.flatMap((plan) => plan.jobScheduleShifts);
    yield* trySave(
      compact(shifts.map((shift) => shift.lineupJobScheduleShift)).filter(
        (linedUp) => linedUp.lineupId !== lineupId && !linedUp.hasLineupDispatchShift,
      ),
      { lineupId },
    );
  });
  bringTask.start();
}
