import { addDays, addToDay, type Day, firstDayOf, lastDayOf, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import type { DateRangeOption, OpenDayRange } from '@ui/dates/day-range';

/** How a report's days are chosen. */
export interface Period {
  /** Returns the days if the address has none. If the address has only a last day, that is passed as `loneEnd`. */
  default: (today: Day, loneEnd?: Day) => DayRange;
  presets?: (today: Day) => readonly DateRangeOption[];
  /** One press in the calendar picks a single day. */
  offersSingleDay?: boolean;
  /** A first day without a last one means only that day. By default, the last day then comes from `default`. */
  isLoneStartOneDay?: boolean;
}

export const PAST_WEEK = {
  /** Returns the past seven days. If the address has only a last day, and that is earlier, returns the seven days up to it. */
  default(today, loneEnd = today) {
    const weekAgo = addDays(today, -7);
    const endOn = loneEnd < weekAgo ? loneEnd : today;

    return { startOn: addDays(endOn, -7), endOn };
  },
  offersSingleDay: true,
} satisfies Period;

export const THIS_YEAR = {
  default: (today) => ({ startOn: firstDayOf('year', today), endOn: today }),

  presets: (today) => {
    const monthsAgo = (months: number) => addToDay(firstDayOf('month', today), { months: -months });

    return [
      { label: 'Previous Month', ...whole('month', monthsAgo(1)) },
      { label: 'Past 3 Months', startOn: monthsAgo(2), endOn: today },
      { label: 'Past 6 Months', startOn: monthsAgo(5), endOn: today },
      { label: 'This Year', startOn: firstDayOf('year', today), endOn: today },
      { label: 'Previous Year', ...whole('year', monthsAgo(12)) },
    ];
  },
} satisfies Period;

export const PAST_YEAR = {
  default: (today) => ({ startOn: addToDay(today, { years: -1 }), endOn: addDays(today, -1) }),
  presets: THIS_YEAR.presets,
} satisfies Period;

function whole(unit: 'month' | 'year', day: Day): DayRange {
  return { startOn: firstDayOf(unit, day), endOn: lastDayOf(unit, day) };
}

/**
 * Returns the days from the address. If the last day is missing or invalid, it comes from `fallback`. If the two days are no
 * range, both do.
 */
export function daysOrDefault({ startOn, endOn }: OpenDayRange, fallback: DayRange): DayRange {
  const days = {
    startOn: validDay(startOn) ?? fallback.startOn,
    endOn: validDay(endOn) ?? fallback.endOn,
  };

  return days.startOn <= days.endOn ? days : fallback;
}
