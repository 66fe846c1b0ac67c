import { daysBetween, firstDayOf, isValidIsoDate, lastDayOf } from '@lib/dates/day';
import { chunk } from '@lib/lists/chunk';

export interface CalendarRange {
  startOn: string;
  endOn: string;
}

export interface CalendarDay {
  date: string;
  dayOfMonth: number;
  isInRange: boolean;
  isToday: boolean;
}

/** Returns whole weeks, from the Sunday on or before `startOn` to the Saturday on or after `endOn`. */
export function calendarWeeks({ startOn, endOn }: CalendarRange, today: string): CalendarDay[][] {
  if (!isValidIsoDate(startOn) || !isValidIsoDate(endOn)) return [];

  const days = daysBetween(firstDayOf('week', startOn), lastDayOf('week', endOn)).map(
    (date): CalendarDay => ({
      date,
      dayOfMonth: Number(date.slice(-2)),
      isInRange: date >= startOn && date <= endOn,
      isToday: date === today,
    }),
  );

  return chunk(days, 7);
}
