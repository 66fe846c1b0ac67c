import type { Owner } from '@core/services/owner';
import type { Flow, Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { type Day, endOfDay, startOfDay } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { Absence } from './engagements';

/** Returns the absences of a trucker's drivers and vehicles that overlap with this time. */
function fetchUnavailabilities(
  { app }: Pick<Owner, 'app'>,
  truckerId: string,
  startAt: Date,
  endAt: Date,
): Run<Absence[]> {
  return app.use(QueryAll).perform('resource-unavailability', {
    filter: {
      organization: `Trucker|${truckerId}`,
      'start-at-max': endAt.toISOString(),
      'end-at-min': startAt.toISOString(),
    },
    include: 'resource',
  });
}

/** Returns the absences of a trucker's drivers and vehicles on a day, or from that day to `lastDay`. */
export function fetchUnavailabilitiesOfDay(
  owner: Pick<Owner, 'app'>,
  truckerId: string,
  day: Day,
  lastDay = day,
): Run<Absence[]> {
  const zone = owner.app.use(NavHierarchy).timeZoneId;

  return fetchUnavailabilities(owner, truckerId, startOfDay(day, zone), endOfDay(lastDay, zone));
}

/** Returns the absences of a trucker's drivers and vehicles during a shift. */
export function* loadFleetAbsences(
  owner: Pick<Owner, 'app'>,
  truckerId: string,
  { startAt, endAt }: { startAt: Maybe<Date>; endAt: Maybe<Date> },
): Flow<Absence[]> {
  if (!startAt) return [];

  const end = endAt ?? addHours(startAt, USUAL_SHIFT_HOURS);
  return yield* fetchUnavailabilities(owner, truckerId, startAt, end);
}
