import { daysBetween, firstDayOf, isValidIsoDate, lastDayOf } from '@lib/dates/day';
import { chunk } from '@lib/lists/chunk';

export interface CalendarRange {
  startOn: string;
  endOn: string;
  /** The active weekdays, from 0 for Sunday to 6 for Saturday. The others are shaded. If there are none, all days are active. */
  activeOnDays?: readonly number[] | null;
}

export interface CalendarDay {
  date: string;
  dayOfMonth: number;
  /** From 0 for Sunday to 6 for Saturday. */
  dayOfWeek: number;
  isFirstDayOfMonth: boolean;
  isInRange: boolean;
  isActiveOn: boolean;
  isToday: boolean;
}

export interface CalendarWeek {
  /** The weeks since the first one, which has 0. */
  offset: number;
  days: CalendarDay[];
  /** True for the first whole week of a month. */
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
