import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { earliest } from '@lib/dates/compare-dates';
import { type Day, daysApart } from '@lib/dates/day';
import { MINUTES_PER_DAY } from '@lib/dates/instant';
import { addDaysInZone } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import { movedTo } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { followMove } from './follow-move';
import { startBeforeMove } from './reopen-check-ins';
import { movedTimes } from './shift-move';

/**
 * Takes a plan to another day that has no start time, and so none that a schedule change could move. Its trucks and crew may have
 * times of their own, and go along one by one. Returns whether the plan has gone.
 */
export function* moveUntimedPlan(plan: RecordOf<'job-production-plan'>, day: Day): Flow<boolean> {
  yield* plan.reload({ include: 'job-schedule-shifts,labor-requirements,equipment-requirements' });
  const { startOn, jobScheduleShifts, laborRequirements, equipmentRequirements } = plan;
  const shifts = jobScheduleShifts.filter((shift) => shift.startAt && !shift.cancelledAt);
  const former = startBeforeMove(plan);
  // Its first truck may be due before the hour at which such a plan is taken to begin.
  former.startAt = earliest(shifts.map((shift) => shift.startAt)) ?? former.startAt;

  if (!(yield* trySave(plan, movedTo(plan, day)))) return false;
  if (!startOn) return true;

  const days = daysApart(startOn, day);
  yield* trySave(shifts, (shift) => movedTimes(shift, days * MINUTES_PER_DAY));
  yield* trySave(
    [...laborRequirements, ...equipmentRequirements].filter(({ startAt }) => startAt),
    (place) => {
      const moved = (at: Maybe<Date>) => at && addDaysInZone(at, days, zoneOf(place));
      return { startAt: moved(place.startAt), endAt: moved(place.endAt) };
    },
  );
  yield* followMove(plan, former, day);
  return true;
}
