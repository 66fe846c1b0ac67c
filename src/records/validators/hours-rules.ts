import type { Verdict } from '@core/validation/rule';
import { isSameInstant } from '@lib/dates/compare-dates';
import { formatInZone } from '@lib/dates/format-in-zone';
import { addMinutes, minutesBetween } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

/** Drivers enter their hours a few minutes early, while they park the truck. */
const END_LEEWAY_MINUTES = 10;

interface Times {
  startAt?: Maybe<Date>;
  endAt?: Maybe<Date>;
}

/** Whether work with this end is finished. Only then can its hours be entered, submitted and approved. */
export function hasEnded(endAt: Maybe<Date>, now: Date): boolean {
  return !endAt || endAt <= addMinutes(now, END_LEEWAY_MINUTES);
}

/** Returns a message if the time is in the future. */
export function futureProblem(at: Maybe<Date>, now: Date): string | null {
  return hasEnded(at, now) ? null : 'This time is still to come';
}

/** Returns what is wrong with the times of finished work. */
export function timesProblem({ startAt, endAt }: Times, now: Date, timeZoneId: Zone): string | undefined {
  const shown = (at: Date) => formatInZone(at, 'dddd, MMMM D, YYYY h:mm A', timeZoneId);

  if (startAt && startAt > now) return `Start At cannot be in the future - ${shown(startAt)}`;
  if (endAt && !hasEnded(endAt, now)) return `End At cannot be in the future - ${shown(endAt)}`;
  if (startAt && endAt && startAt > endAt)
    return `Start At cannot be after End At - ${shown(startAt)} , ${shown(endAt)}`;
  // The server would count this as 24 hours.
  if (startAt && endAt && isSameInstant(startAt, endAt))
    return `End At cannot be the same as Start At - ${shown(startAt)}`;

  return undefined;
}

interface Card {
  startAt?: Maybe<Date>;
  endAtDate?: Maybe<Date>;
  downMinutes?: Maybe<number>;
}

/** Returns why the hours of a time card cannot be paid, if its times or its down time are wrong. */
export function unpaidReason(card: Card, now: Date, timeZoneId: Zone): string | undefined {
  const times = { startAt: card.startAt, endAt: card.endAtDate };
  const timeOff = checkTimeOff(card.downMinutes, times);

  return timesProblem(times, now, timeZoneId) ?? (timeOff === true ? undefined : `Down minutes: ${timeOff}`);
}

/** Checks that down time or a break is not longer than the work. */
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
