import type { Owner } from '@core/services/owner';
import { type Day, dayOf } from '@lib/dates/day';
import { formatInZone } from '@lib/dates/format-in-zone';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { type Placed, zoneOf } from '@records/zones/zone-of';

interface Timed extends Pick<Owner, 'use'> {
  startAtEffective: Maybe<Date>;
  endAtEffective: Maybe<Date>;
  timeZoneId: Maybe<Zone>;
}

type Needed = Placed & {
  readonly startAtEffective: Maybe<Date>;
  readonly jobProductionPlan: Maybe<{ readonly startOn: Maybe<Day> }>;
};

/** Returns the day on which a requirement counts. If neither it nor its plan has a start time yet, this is the plan's day. */
export function crewDayOf(requirement: Needed): Maybe<Day> {
  const { startAtEffective: start } = requirement;

  return start ? dayOf(start, zoneOf(requirement)) : requirement.jobProductionPlan?.startOn;
}

/**
 * Returns "7:00 AM - 3:30 PM (05/14)", or for a night "10:00 PM 05/14 - 6:00 AM 05/15". If only the start is known, this is "7:00 AM
 * (05/14)".
 */
export function crewTimingEffective(requirement: Timed): string | undefined {
  const { startAtEffective: start, endAtEffective: end, timeZoneId: zone } = requirement;
  if (!zone || !start) return undefined;

  const { formatInPlace } = requirement.use(DateTimeFormatter);
  const time = (at: Date) => formatInZone(at, 'h:mm A', zone);
  const date = (at: Date) => formatInZone(at, 'MM/DD', zone);
  if (!end) return `${formatInPlace(start, 'h:mm A', zone)} (${date(start)})`;

  return dayOf(start, zone) === dayOf(end, zone)
    ? `${time(start)} - ${formatInPlace(end, 'h:mm A', zone)} (${date(start)})`
    : `${time(start)} ${date(start)} - ${formatInPlace(end, 'h:mm A', zone)} ${date(end)}`;
}
