import { type CalendarDate, parseDate } from '@internationalized/date';
import { isValidIsoDate } from '@lib/dates/day';

/** The days that may be chosen, as "YYYY-MM-DD". */
export interface DayLimits {
  min?: string | null;
  max?: string | null;
}

/** A day as React Aria's calendars take it; null for anything that is no real "YYYY-MM-DD". */
export function calendarDate(day: string | null | undefined): CalendarDate | null {
  return day && isValidIsoDate(day) ? parseDate(day) : null;
}

export function isAllowedDay(text: string, { min, max }: DayLimits): boolean {
  return isValidIsoDate(text) && !(min && text < min) && !(max && text > max);
}
