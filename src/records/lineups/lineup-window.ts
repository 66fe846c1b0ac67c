import { addDays, type Day, dayOf } from '@lib/dates/day';
import { type DayPart, dayPartOf, TIMES } from '@lib/dates/day-parts';
import { instantAt } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { padTwoDigits } from '@lib/numbers/number-texts';
import type { Maybe } from '@lib/values/presence';

/** The first and the last minute at which a plan of that day's day or night work can start. */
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

/** How much earlier the lineup of a customer further east may begin than its branch's day or night. */
export const MOST_HOURS_EAST = 6;

export function isOfWindow(lineup: LineupWindow, window: { startAtMin: Date; startAtMax: Date }): boolean {
  const middle = middleOf(lineup);

  return !!middle && middle >= window.startAtMin && middle <= window.startAtMax;
}

/** Returns the middle of a window. It lies in the same day or night in neighbouring time zones too, while the window's start may not. */
function middleOf({ startAtMin, startAtMax }: LineupWindow): Date | undefined {
  return startAtMin ? new Date((Number(startAtMin) + Number(startAtMax ?? startAtMin)) / 2) : undefined;
}

export function dayPartOfWindow(window: LineupWindow, zone: Zone): DayPart | undefined {
  const middle = middleOf(window);

  return middle && dayPartOf(middle, zone);
}

/** The window in which work that starts then is found. After midnight that is the night which began the evening before. */
export function lineupWindowAt(start: Date, zone: Zone): { date: Day; timeLabel: DayPart } {
  const [date, timeLabel] = [dayOf(start, zone), dayPartOf(start, zone)];
  const isOfNightBefore = start < lineupWindow(date, timeLabel, zone).startAtMin;

  return { date: isOfNightBefore ? addDays(date, -1) : date, timeLabel };
}
