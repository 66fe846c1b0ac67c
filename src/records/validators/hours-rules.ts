import type { Verdict } from '@core/validation/rule';
import { isSameInstant } from '@lib/dates/compare-dates';
import { formatInZone } from '@lib/dates/format-in-zone';
import { addMinutes, minutesBetween } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

/** Hours are entered while the truck is being parked. */
const END_LEEWAY_MINUTES = 10;

interface Times {
  startAt?: Maybe<Date>;
  endAt?: Maybe<Date>;
}

/** Whether work that ends then is done, so that its hours can be entered, submitted and approved. */
export function hasEnded(endAt: Maybe<Date>, now: Date): boolean {
  return !endAt || endAt <= addMinutes(now, END_LEEWAY_MINUTES);
}

/** Why nothing can have happened then. */
export function futureProblem(at: Maybe<Date>, now: Date): string | null {
  return hasEnded(at, now) ? null : 'This time is still to come';
}

/** Why times cannot be those of work that was done. */
export function timesProblem({ startAt, endAt }: Times, now: Date, timeZoneId: Zone): string | undefined {
  const shown = (at: Date) => formatInZone(at, 'dddd, MMMM D, YYYY h:mm A', timeZoneId);

  if (startAt && startAt > now) return `Start At cannot be in the future - ${shown(startAt)}`;
  if (endAt && !hasEnded(endAt, now)) return `End At cannot be in the future - ${shown(endAt)}`;
  if (startAt && endAt && startAt > endAt)
    return `Start At cannot be after End At - ${shown(startAt)} , ${shown(endAt)}`;
  // The server would take the same time for a whole day.
  if (startAt && endAt && isSameInstant(startAt, endAt))
    return `End At cannot be the same as Start At - ${shown(startAt)}`;

  return undefined;
}

interface Card {
  startAt?: Maybe<Date>;
  endAtDate?: Maybe<Date>;
  downMinutes?: Maybe<number>;
}

/** Why nobody is paid for the hours of a time card, however it came by them. */
export function unpaidReason(card: Card, now: Date, timeZoneId: Zone): string | undefined {
  const times = { startAt: card.startAt, endAt: card.endAtDate };
  const timeOff = checkTimeOff(card.downMinutes, times);

  return timesProblem(times, now, timeZoneId) ?? (timeOff === true ? undefined : `Down minutes: ${timeOff}`);
}

/** Down time and breaks are part of the time itself. */
export function checkTimeOff(minutes: Maybe<number>, { startAt, endAt }: Times): Verdict {
  if (!minutes) return true;
  if (minutes < 0) return 'This cannot be less than 0 minutes';

  return (
    !startAt ||
    !endAt ||
    endAt <= startAt ||
    minutes <= minutesBetween(startAt, endAt) ||
    'This is longer than the time from start to end'
  );
}
