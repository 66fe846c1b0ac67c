import { addDays, type Day, daysBetween, lastDayOf } from '@lib/dates/day';
import { inZone } from '@lib/dates/instant';

export interface MonthOfDays {
  /** 1 to 12. */
  month: number;
  name: string;
  year: number;
  days: Day[];
}

/** Returns each calendar month between two days, with the days of it that lie in the range. */
export function monthsBetween(first: Day, last: Day): MonthOfDays[] {
  const months: MonthOfDays[] = [];

  for (let start = first; start && start <= last; start = addDays(lastDayOf('month', start), 1)) {
    const { month, monthLong, year } = inZone(start, 'utc');
    const monthEnd = lastDayOf('month', start);
    months.push({
      month,
      name: monthLong ?? '',
      year,
      days: daysBetween(start, monthEnd < last ? monthEnd : last),
    });
  }

  return months;
}
