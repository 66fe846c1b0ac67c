import { addDays, addToDay, type Day, firstDayOf, lastDayOf } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import type { Period } from '@ui/reports/periods';

const previousWeek = (today: Day) => {
  const inIt = addDays(today, -7);

  return { startOn: firstDayOf('week', inIt), endOn: lastDayOf('week', inIt) };
};

/** Proposes the last whole week, because drivers are paid by the week. */
export const REVENUE_PERIOD = {
  default: previousWeek,
  as: ['startDate', 'endDate'] as const,

  presets(today: Day) {
    const yesterday = addDays(today, -1);
    const week = previousWeek(today);
    const month = addToDay(firstDayOf('month', today), { months: -1 });
    const year = addToDay(firstDayOf('year', today), { years: -1 });
    const sinceMonth = (monthsAgo: number) => addToDay(firstDayOf('month', today), { months: -monthsAgo });

    return [
      { label: formatDay(month, 'MMMM'), startOn: month, endOn: lastDayOf('month', month) },
      {
        label: `Previous Week (${formatDay(week.startOn, 'MM/DD')} - ${formatDay(week.endOn, 'MM/DD')}`,
        ...week,
      },
      { label: 'Past 7 Days', startOn: addDays(today, -6), endOn: yesterday },
      { label: 'Past 3 Months', startOn: sinceMonth(2), endOn: yesterday },
      { label: 'Past 6 Months', startOn: sinceMonth(5), endOn: yesterday },
      { label: 'Past 365 Days', startOn: addToDay(today, { years: -1 }), endOn: yesterday },
      { label: 'This Year', startOn: firstDayOf('year', today), endOn: yesterday },
      { label: `Last Year (${formatDay(year, 'YYYY')})`, startOn: year, endOn: lastDayOf('year', year) },
    ];
  },
} satisfies Period & { as: readonly [string, string] };
