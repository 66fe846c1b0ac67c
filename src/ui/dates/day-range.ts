import { isValidIsoDate } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { formatDay } from '@lib/dates/format-in-zone';

/** A range that may lack its first or its last day. A single day has no `endOn`. */
export interface OpenDayRange {
  startOn: string | null | undefined;
  endOn: string | null | undefined;
}

export interface DateRangeOption extends DayRange {
  label: string;
}

export function spansDays({ startOn, endOn }: OpenDayRange): boolean {
  return !!endOn && endOn !== startOn;
}

/** Returns a text such as "May 3 – Jun 10, 2024" or "From May 3, 2024". It is empty if the range has no days. */
export function describeDayRange({ startOn, endOn }: OpenDayRange): string {
  const [start, end] = [startOn, endOn].map((day) => (isValidIsoDate(day) ? formatDay(day) : ''));

  if (!start) return end ? `Until ${end}` : '';
  if (!end) return `From ${start}`;
  if (start === end) return start;

  const isOneYear = formatDay(startOn, 'YYYY') === formatDay(endOn, 'YYYY');
  return `${isOneYear ? formatDay(startOn, 'MMM D') : start} – ${end}`;
}
