import type { Owner } from '@core/services/owner';
import type { Run } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { compact } from '@lib/values/presence';

/**
 * Moves the shifts of plans to the lineup that these were put on, with their truckers. Left on the lineup that the plan was on before,
 * they would go out with that one, and never with this. Most plans come from none, so nobody waits for it.
 */
export function bringShiftsAlong(
  owner: Pick<Owner, 'use'>,
  lineupId: string,
  planIds: readonly string[],
): Run<void> {
  return toTheEnd(owner, function* () {
    const load = owner.use(QueryAll).byIds('lineup-view-only.job-production-plan', planIds, {
      include: 'jobs.job-schedule-shifts.lineup-job-schedule-shift',
    });
    const shifts = (yield* orIfFailed(load, [])).flatMap((plan) => plan.jobScheduleShifts);

    yield* trySave(
      compact(shifts.map((shift) => shift.lineupJobScheduleShift)).filter(
        (linedUp) => linedUp.lineupId !== lineupId && !linedUp.hasLineupDispatchShift,
      ),
      { lineupId },
    );
  });
}
