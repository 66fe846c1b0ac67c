import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { formatJobLabel } from '@lib/labels/job-labels';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';

const STILL_THERE = 'Trucks of these plans stay on the former lineup, and go out with that one:';

/**
 * Call after you have put plans on this lineup. This moves the shifts of those that are there now. Otherwise, their trucks would go out
 * with the former lineup. It runs in the background, because most plans had no lineup before.
 */
export function bringShiftsAlong(
  owner: Pick<Owner, 'use'>,
  lineupId: string,
  planIds: readonly string[],
): void {
  const bringTask = task(owner.use(Store), function* (): Flow {
    const load = owner.use(QueryAll).byIds('lineup-view-only.job-production-plan', planIds, {
      include: 'lineup-job-production-plans.lineup,jobs.job-schedule-shifts.lineup-job-schedule-shift.lineup',
    });
    const loaded = yield* orIfFailed(load, undefined);
    if (!loaded) {
      const message = 'Trucks that were lined up elsewhere could not be read, and may still wait there.';
      owner.use(FlashMessages).warning(message);
      return;
    }

    const plans = loaded.filter((plan) =>
      plan.lineupJobProductionPlans.some((entry) => entry.lineupId === lineupId),
    );
    const linedUpOf = (plan: (typeof plans)[number]) =>
      compact(plan.jobScheduleShifts.map((shift) => shift.lineupJobScheduleShift)).filter(
        (linedUp) => linedUp.lineupId !== lineupId && !linedUp.hasLineupDispatchShift,
      );
    if (yield* trySave(plans.flatMap(linedUpOf), { lineupId })) return;

    for (const plan of plans.filter((each) => linedUpOf(each).length > 0))
      owner.use(FlashMessages).warnOfEach(STILL_THERE, formatJobLabel(plan));
  });
  bringTask.start();
}
