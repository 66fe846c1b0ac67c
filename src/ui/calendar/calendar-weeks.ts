import { daysBetween, firstDayOf, isValidIsoDate, lastDayOf } from '@lib/dates/day';
import { chunk } from '@lib/lists/chunk';

export interface CalendarRange {
  startOn: string;
  endOn: string;
  /** Weekdays from 0 (Sunday) to 6. None means every day. */
  activeOnDays?: readonly number[] | null;
}

export interface CalendarDay {
  date: string;
  dayOfMonth: number;
  /** From 0 (Sunday) to 6. */
  dayOfWeek: number;
  isFirstDayOfMonth: boolean;
  isInRange: boolean;
  isActiveOn: boolean;
  isToday: boolean;
}

export interface CalendarWeek {
  offset: number;
  days: CalendarDay[];
  /** Whether this is the first week of the month that has no day of another month. */
  isFirstFullWeekInMonth: boolean;
}

/** Returns whole weeks, from the Sunday on or before `startOn` to the Saturday on or after `endOn`. */
export function calendarWeeks(
  { startOn, endOn, activeOnDays }: CalendarRange,
  today: string,
): CalendarWeek[] {
  if (!isValidIsoDate(startOn) || !isValidIsoDate(endOn)) return [];

  const days = daysBetween(firstDayOf('week', startOn), lastDayOf('week', endOn)).map(
    (date, index): CalendarDay => {
      const dayOfMonth = Number(date.slice(-2));
      const dayOfWeek = index % 7;

      return {
        date,
        dayOfMonth,
        dayOfWeek,
        isFirstDayOfMonth: dayOfMonth === 1,
        isInRange: date >= startOn && date <= endOn,
        isActiveOn: !activeOnDays?.length || activeOnDays.includes(dayOfWeek),
        isToday: date === today,
      };
    },
  );

  return chunk(days, 7).map((week, offset) => ({
    offset,
    days: week,
    isFirstFullWeekInMonth: week.some((day) => day.dayOfWeek === 0 && day.dayOfMonth <= 7),
  }));
}
