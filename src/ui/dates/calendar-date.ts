import { type CalendarDate, parseDate } from '@internationalized/date';
import { type Day, isValidIsoDate } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';

/** The first and the last day that can be chosen, as "YYYY-MM-DD". */
export interface DayLimits {
  min?: string | null;
  max?: string | null;
}

/** Turns "YYYY-MM-DD" into a date for React Aria's calendars. Returns null for any other text. */
export function calendarDate(day: string | null | undefined): CalendarDate | null {
  return day && isValidIsoDate(day) ? parseDate(day) : null;
}

/** Returns why a typed day cannot be used, if it does not exist or is outside the limits. */
export function dayProblem(day: Day | undefined, { min, max }: DayLimits = {}): string | undefined {
  if (!day) return 'Enter a real date, such as 12/31/2026';
  if (min && day < min) return `Enter ${formatDay(min)} or a later date`;

  return max && day > max ? `Enter ${formatDay(max)} or an earlier date` : undefined;
}
