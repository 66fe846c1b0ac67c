import { addDays, type Day, firstDayOf, isValidIsoDate, lastDayOf, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';

/** Returns a filter that is on or off. It hides rows that are already loaded. */
const switchFilter = (as: string, label: string, on: string): Filter =>
  filters.choice({
    as,
    label,
    options: [{ value: 'true', label: on }],
    default: 'false',
    allValue: 'false',
    isLocal: true,
    sentAs: false,
  });

export const DAILY_COST_FILTERS = {
  startOn: filters.dayRange({
    as: 'startOn',
    end: 'endOn',
    label: 'Dates',
    isLeading: true,
    isStanding: true,
    isLoneStartOneDay: true,
    blankDays: (screen) => ({
      label: 'Yesterday',
      ...daysOf({ startOn: '', endOn: '' }, screen.use(DateTimeFormatter).readersToday()),
    }),
    presets(screen) {
      const today = screen.use(DateTimeFormatter).readersToday();
      const lastWeek = addDays(today, -7);

      return [
        { label: 'Today', startOn: today, endOn: today },
        { label: 'Yesterday', startOn: addDays(today, -1), endOn: addDays(today, -1) },
        { label: 'Last Week', startOn: firstDayOf('week', lastWeek), endOn: lastDayOf('week', lastWeek) },
      ];
    },
  }),
  endOn: filters.day({ as: 'endOn', isStanding: true }),
  isHidingShiftsWithoutTimecard: switchFilter('isHidingShiftsWithoutTimecard', 'Shifts', 'With a time card'),
  filterPlansByPrevailingWage: switchFilter('filterPlansByPrevailingWage', 'Plans', 'At prevailing wages'),
} satisfies Record<string, Filter>;

/** Returns the days in the address, or yesterday. Without a valid last day, the period is the first day alone. */
export function daysOf({ startOn, endOn }: DayRange, today: Day): DayRange {
  const first = validDay(startOn) ?? addDays(today, -1);

  return { startOn: first, endOn: isValidIsoDate(endOn) && endOn > first ? endOn : first };
}
