import { addDays, addToDay, type Day, firstDayOf, lastDayOf, weekdayOf } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { formatDay } from '@lib/dates/format-in-zone';
import { range } from '@lib/lists/range';

const SUNDAY = 0;

function monthBack(today: Day, months: number): DayRange {
  const first = addToDay(firstDayOf('month', today), { months: -months });

  return { startOn: first, endOn: lastDayOf('month', first) };
}

/** The periods that the page always shows. */
export const periodsOf = (today: Day) => ({
  week: { startOn: addDays(today, -7), endOn: addDays(today, -1) },
  previousWeek: { startOn: addDays(today, -14), endOn: addDays(today, -8) },
  month: monthBack(today, 0),
  previousMonth: monthBack(today, 1),
});

/** The periods that a user can add. The page always shows the last 7 days, so that choice adds nothing. */
export function rangeOptions(today: Day): { value: string; label: string; days?: DayRange }[] {
  const year = String(Number(today.slice(0, 4)) - 1);

  return [
    { value: 'last7Days', label: 'Last 7 Days' },
    { value: 'last14Days', label: 'Last 14 Days', days: periodsOf(today).previousWeek },
    { value: 'lastMonth', label: 'Last Month', days: monthBack(today, 1) },
    ...range(1, 6).map((back) => {
      const days = monthBack(today, back);

      return {
        value: `month_${days.startOn.slice(0, 7)}`,
        label: formatDay(days.startOn, 'MMMM YYYY'),
        days,
      };
    }),
    { value: `year_${year}`, label: year, days: { startOn: `${year}-01-01`, endOn: `${year}-12-31` } },
  ];
}

/** Formats a period: "March 2026" or "Jan - Mar 2026" for whole months, and otherwise "Mar 3 - Mar 9". */
export function formatDateRangeLabel({ startOn, endOn }: DayRange): string {
  const hasWholeMonths = startOn === firstDayOf('month', startOn) && endOn === lastDayOf('month', endOn);
  if (!hasWholeMonths) return `${formatDay(startOn, 'MMM D')} - ${formatDay(endOn, 'MMM D')}`;

  if (startOn.slice(0, 7) === endOn.slice(0, 7)) return formatDay(startOn, 'MMMM YYYY');

  const isOneYear = startOn.slice(0, 4) === endOn.slice(0, 4);
  return `${formatDay(startOn, isOneYear ? 'MMM' : 'MMM YYYY')} - ${formatDay(endOn, 'MMM YYYY')}`;
}

export function isWorkday(day: Day): boolean {
  return weekdayOf(day) !== SUNDAY;
}

/** Groups the days by the newest release of the phone app on each day. Pass both lists newest first. */
export function daysByRelease<Release extends { createdOn: Day }>(
  dates: readonly Day[],
  releases: readonly Release[],
): { release: Release; dates: Day[] }[] {
  return releases
    .map((release) => ({
      release,
      dates: dates.filter((date) => releases.find(({ createdOn }) => createdOn <= date) === release),
    }))
    .filter((group) => group.dates.length > 0);
}
