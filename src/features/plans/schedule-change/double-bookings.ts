import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { earliest, latest } from '@lib/dates/compare-dates';
import { addClockSeconds } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { zoneOf } from '@records/zones/zone-of';

type CrewPlace = RecordOf<'crew-requirement'>;
type ScheduleChange = RecordOf<'job-production-plan-schedule-change'>;

/**
 * Returns the places whose people a move would book twice, and whose "Refuse double bookings" is off. The server does not list them.
 * Example: Ann's job moved to a Friday on which she was booked, and her place accepts double bookings since then. Now the job moves to
 * Monday, and Ann is booked on that day, too.
 *
 * If Ann is already on both jobs at the same time, this leaves her out. If the bookings cannot be loaded, it returns nobody.
 *
 * Call this before `keepLostPlaces`. Otherwise, it also returns the places that were just kept.
 */
export function* loadDoubleBookings(change: ScheduleChange): Flow<CrewPlace[]> {
  const { offsetSeconds, timeKind, skipUpdateCrewRequirements } = change;
  const movesCrew = !!offsetSeconds && timeKind !== 'material_site' && !skipUpdateCrewRequirements;

  return movesCrew ? yield* orIfFailed(findDoubleBookings(change, offsetSeconds), []) : [];
}

function* findDoubleBookings(change: ScheduleChange, offsetSeconds: number): Flow<CrewPlace[]> {
  const { jobProductionPlanId: planId } = change;
  if (!planId) return [];

  const queryAll = change.use(QueryAll);
  const include = 'resource,job-production-plan';
  const crew = yield* queryAll.perform('crew-requirement', {
    filter: { job_production_plan: planId },
    include,
  });
  const unchecked = crew.filter((place) => place.isAssigned && place.isValidatingOverlapping === false);
  const customer = unchecked[0]?.jobProductionPlan?.customerId;

  const moved = (place: CrewPlace, at: Maybe<Date>) =>
    at && addClockSeconds(at, offsetSeconds, zoneOf(place));
  const start = earliest(unchecked.map((place) => moved(place, place.startAtEffective)));
  const end = latest(unchecked.map((place) => moved(place, place.endAtEffective)));
  if (!customer || !start || !end) return [];

  const filter = {
    customer,
    has_resource: true,
    start_at_effective_max: end.toISOString(),
    end_at_effective_min: start.toISOString(),
  };
  const bookings = yield* all([
    queryAll.perform('labor-requirement', { filter, include }),
    queryAll.perform('equipment-requirement', { filter, include }),
  ]);
  const elsewhere = bookings
    .flat()
    .filter(({ jobProductionPlan: plan }) => plan && plan.id !== planId && !isCalledOff(plan));

  return unchecked.filter((place) => {
    const { startAtEffective: from, endAtEffective: until, resource } = place;

    return elsewhere.some(
      (booking) =>
        booking.resource === resource &&
        overlaps(booking, moved(place, from), moved(place, until)) &&
        !overlaps(booking, from, until),
    );
  });
}

function overlaps({ startAtEffective, endAtEffective }: CrewPlace, start: Maybe<Date>, end: Maybe<Date>) {
  return (
    !!start &&
    !!end &&
    !!startAtEffective &&
    !!endAtEffective &&
    startAtEffective < end &&
    endAtEffective > start
  );
}
