import { isRefusal, refusal } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { failuresOf } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { earliest } from '@lib/dates/compare-dates';
import { type Day, daysApart } from '@lib/dates/day';
import { MINUTES_PER_DAY } from '@lib/dates/instant';
import { addDaysInZone } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { movedTo } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { followMove } from './follow-move';
import { type CrewPlace, holderNameOf, tellOfKeptPlaces } from './lost-places';
import { startBeforeMove } from './reopen-check-ins';
import { movedTimes } from './shift-move';

/**
 * Moves a plan without a start time to another day. The server can only move schedules, so this moves the plan's trucks and crew
 * one by one.
 */
export function* moveUntimedPlan({ app, id }: BaseModel, day: Day): Flow {
  const plan = yield* app.use(Store).find('job-production-plan', id, {
    reload: true,
    include: 'job-schedule-shifts,labor-requirements.resource,equipment-requirements.resource',
  });
  // The server does not check this for a plan without a start time.
  if (plan.isScheduleLocked) throw refusal("The plan's schedule is locked.");

  const { startOn, jobScheduleShifts, laborRequirements, equipmentRequirements } = plan;
  const shifts = jobScheduleShifts.filter((shift) => shift.startAt && !shift.cancelledAt);
  const former = startBeforeMove(plan);
  // A plan without a start time counts as beginning at 7 AM, but its first truck may be due at 6.
  former.startAt = earliest(shifts.map((shift) => shift.startAt)) ?? former.startAt;

  yield* saveValues(plan, movedTo(plan, day));
  if (!startOn) return;

  const days = daysApart(startOn, day);
  yield* trySave(shifts, (shift) => movedTimes(shift, days * MINUTES_PER_DAY));
  const kept: CrewPlace[] = [];
  for (const place of [...laborRequirements, ...equipmentRequirements]) {
    const moved = (at: Maybe<Date>) => at && addDaysInZone(at, days, zoneOf(place));
    const times = { startAt: moved(place.startAt), endAt: moved(place.endAt) };
    const [failure] = place.startAt ? yield* failuresOf([saveValues(place, times)]) : [];
    if (!failure) continue;

    // People who are booked or away on that day stay on the crew, as they do when a plan with a start time moves.
    const force = { ...times, isValidatingOverlapping: false };
    if (isRefusal(failure) && (yield* failuresOf([saveValues(place, force)])).length === 0) kept.push(place);
    else plan.use(FlashMessages).warning(`${holderNameOf(place)} is still booked for the former day.`);
  }
  tellOfKeptPlaces(plan, kept);
  yield* followMove(plan, former, day);
}
