import { type CalendarDate, parseDate } from '@internationalized/date';
import { type Day, isValidIsoDate } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';

/** The days that may be chosen, as "YYYY-MM-DD". */
export interface DayLimits {
  min?: string | null;
  max?: string | null;
}

/** A day as React Aria's calendars take it; null for anything that is no real "YYYY-MM-DD". */
export function calendarDate(day: string | null | undefined): CalendarDate | null {
  return day && isValidIsoDate(day) ? parseDate(day) : null;
}

/** Returns the problem of a typed day, if it is not a real or an allowed one. */
export function dayProblem(day: Day | undefined, { min, max }: DayLimits = {}): string | undefined {
  if (!day) return 'Enter a real date, such as 12/31/2026';
  if (min && day < min) return `Enter ${formatDay(min)} or a later date`;

  return max && day > max ? `Enter ${formatDay(max)} or an earlier date` : undefined;
}
