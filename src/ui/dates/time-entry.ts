import { addMinutes, inZone, MINUTES_PER_DAY } from '@lib/dates/instant';
import { buildNewTime } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';

export type Meridiem = 'AM' | 'PM';

export type TimeEntry = { hour: number; minute: number } | { problem: string };

const WRONG_FORMAT = { problem: 'Incorrect time format. Use hh:mm' };

function hourOfDay(hour: number, meridiem: Meridiem): number {
  return (hour % 12) + (meridiem === 'PM' ? 12 : 0);
}

/**
 * Reads a time as people type it: "7", "7:30", "0730", "7:30p". Hours over 12, and 0, belong to the 24-hour clock. `meridiem`
 * applies if the text has no letter: 12 is midnight in the AM, and noon in the PM.
 */
export function parseTimeEntry(text: string, meridiem: Meridiem): TimeEntry {
  const [, digits = text, letter] = /^(.*\d:?)\s*([ap])\.?(?:m\.?)?\s*$/i.exec(text) ?? [];
  const clock = digits.replace(/^\s*(\d{1,2})(\d\d)?\s*$/, '$1:$2');
  const [hourText = '', minuteText, secondText = '', ...rest] = clock.split(':');

  if (minuteText === undefined || !isUpTo(59, secondText) || rest.length > 0) return WRONG_FORMAT;
  if (!isUpTo(23, hourText)) return { problem: 'Incorrect value entered for hour' };
  if (!isUpTo(59, minuteText)) return { problem: 'Incorrect value entered for minutes' };

  const [hour, minute] = [Number(hourText), Number(minuteText)];
  if (letter && hour <= 12) return { hour: hourOfDay(hour, /p/i.test(letter) ? 'PM' : 'AM'), minute };
  if (hour === 0 || hour > 12) return { hour, minute };

  return { hour: hourOfDay(hour, meridiem), minute };
}

/** An empty part is 0. */
function isUpTo(most: number, part: string): boolean {
  return /^\s*\d{0,2}\s*$/.test(part) && Number(part) <= most;
}

/**
 * Returns whether the typed time comes first in the AM or the PM, from `firstHour` on. Without a time, returns the half of the day
 * that holds the middle of these twelve hours.
 */
export function meridiemFrom(firstHour: number, entry: TimeEntry): Meridiem {
  if ('problem' in entry) return (firstHour + 6 + 24) % 24 < 12 ? 'AM' : 'PM';

  const hoursUntilMorning = ((entry.hour % 12) + entry.minute / 60 - firstHour + 48) % 24;
  return hoursUntilMorning < 12 ? 'AM' : 'PM';
}

/** Returns the same time of the clock on another day. */
export function withDay(time: Date, newDay: string, zone: Zone): Date {
  const { year, month, day } = inZone(newDay, 'utc');
  return buildNewTime(time, zone, { year, month, day });
}

export function meridiemOf(time: Date, zone: Zone): Meridiem {
  return inZone(time, zone).hour < 12 ? 'AM' : 'PM';
}

/** Changes AM to PM by the clock. Adding twelve hours would be wrong on the days when the clocks change. */
export function withMeridiem(time: Date, meridiem: Meridiem, zone: Zone): Date {
  return buildNewTime(time, zone, { hour: hourOfDay(inZone(time, zone).hour, meridiem) });
}

/** Moves a time up or down to the next multiple of `increment` minutes, within the day. */
export function steppedTime(time: Date, direction: 1 | -1, increment: number, zone: Zone): Date {
  const { hour, minute } = inZone(time, zone);
  const steps = (hour * 60 + minute) / increment;
  const stepped = ((direction > 0 ? Math.floor(steps) : Math.ceil(steps)) + direction) * increment;
  const minutes = (stepped + MINUTES_PER_DAY) % MINUTES_PER_DAY;

  const moved = buildNewTime(time, zone, { hour: Math.floor(minutes / 60), minute: minutes % 60 });

  // If the clocks skip this hour, a step down would end at a later time.
  const isSkipped = inZone(moved, zone).hour !== Math.floor(minutes / 60);
  return isSkipped && direction < 0 ? addMinutes(time, -increment) : moved;
}
