import { addDays, type Day, dayOf } from '@lib/dates/day';
import { type DayPart, dayPartOf, TIMES } from '@lib/dates/day-parts';
import { instantAt } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { padTwoDigits } from '@lib/numbers/number-texts';
import type { Maybe } from '@lib/values/presence';

/** Returns the first and the last minute at which work of that day or night can start. */
export function lineupWindow(date: Day, part: DayPart, zone: Zone): { startAtMin: Date; startAtMax: Date } {
  const { startHour, endHour } = TIMES.find(({ label }) => label === part) ?? TIMES[0];
  const lastDay = endHour > startHour ? date : addDays(date, 1);

  return {
    startAtMin: instantAt(date, `${padTwoDigits(startHour)}:00`, zone),
    startAtMax: instantAt(lastDay, `${padTwoDigits(endHour)}:59`, zone),
  };
}

interface LineupWindow {
  startAtMin: Maybe<Date>;
  startAtMax: Maybe<Date>;
}

/** The time difference between a branch and its easternmost customers. Their day starts up to this much earlier. */
export const MOST_HOURS_EAST = 6;

export function isOfWindow(lineup: LineupWindow, window: { startAtMin: Date; startAtMax: Date }): boolean {
  const middle = middleOf(lineup);

  return !!middle && middle >= window.startAtMin && middle <= window.startAtMax;
}

/**
 * Returns the middle of a window. A customer's window may start before its branch's, but its middle still lies in the same day or
 * night.
 */
function middleOf({ startAtMin, startAtMax }: LineupWindow): Date | undefined {
  return startAtMin ? new Date((Number(startAtMin) + Number(startAtMax ?? startAtMin)) / 2) : undefined;
}

export function dayPartOfWindow(window: LineupWindow, zone: Zone): DayPart | undefined {
  const middle = middleOf(window);

  return middle && dayPartOf(middle, zone);
}

/**
 * Returns the day or night to which work belongs by its start. Work at 2 AM belongs to the night that began the evening before.
 */
export function lineupWindowAt(start: Date, zone: Zone): { date: Day; timeLabel: DayPart } {
  const [date, timeLabel] = [dayOf(start, zone), dayPartOf(start, zone)];
  const isOfNightBefore = start < lineupWindow(date, timeLabel, zone).startAtMin;

  return { date: isOfNightBefore ? addDays(date, -1) : date, timeLabel };
}
