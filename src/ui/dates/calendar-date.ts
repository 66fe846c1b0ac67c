import { type CalendarDate, parseDate } from '@internationalized/date';
import { DATE_FORMAT, isValidIsoDate } from '@lib/dates/day';

/** The days that may be chosen, as "YYYY-MM-DD". */
export interface DayLimits {
  min?: string | null;
  max?: string | null;
}

/** A day as React Aria's calendars take it; null for anything that is no real "YYYY-MM-DD". */
export function calendarDate(day: string | null | undefined): CalendarDate | null {
  return day && isValidIsoDate(day) ? parseDate(day) : null;
}

/** What to tell the user about a text that is no allowed day. */
export function dayProblem(text: string, { min, max }: DayLimits = {}): string | undefined {
  if (!isValidIsoDate(text)) return `Enter a real date as ${DATE_FORMAT}`;
  if (min && text < min) return `Enter ${min} or a later date`;

  return max && text > max ? `Enter ${max} or an earlier date` : undefined;
}
