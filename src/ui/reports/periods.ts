import { addDays, addToDay, type Day, firstDayOf, lastDayOf, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import type { DateRangeOption, OpenDayRange } from '@ui/dates/day-range';

/** How a report's days are chosen. */
export interface Period {
  /** Shown while the address names no days. It also gets an end that the address names without a start. */
  default: (today: Day, loneEnd?: Day) => DayRange;
  presets?: (today: Day) => readonly DateRangeOption[];
  /** One press in the calendar picks a single day. */
  offersSingleDay?: boolean;
}

export const PAST_WEEK = {
  /** A last day alone ends the usual days early, and only one from before them has a week of its own. */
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

/** The days of an address. An end that is missing or malformed is the default's, and so are both if that is no range. */
export function daysOrDefault({ startOn, endOn }: OpenDayRange, fallback: DayRange): DayRange {
  const days = {
    startOn: validDay(startOn) ?? fallback.startOn,
    endOn: validDay(endOn) ?? fallback.endOn,
  };

  return days.startOn <= days.endOn ? days : fallback;
}
