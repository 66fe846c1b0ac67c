import { addDays, addToDay, type Day } from '@lib/dates/day';
import type { Period } from '@ui/reports/periods';

const SPANS = {
  'Last 12 months': { months: -12 },
  'Last 6 months': { months: -6 },
  'Last 3 months': { months: -3 },
  'Last 1 month': { months: -1 },
  'Last 2 weeks': { days: -14 },
  'Last 1 week': { days: -7 },
  Yesterday: { days: -1 },
};

const untilYesterday = (today: Day, span: keyof typeof SPANS) => ({
  startOn: addToDay(today, SPANS[span]),
  endOn: addDays(today, -1),
});

/** The periods end yesterday, because today's work is still going on. Today has its own preset. */
export const REPORT_CARD_PERIOD = {
  default: (today) => untilYesterday(today, 'Last 1 month'),
  presets: (today) => [
    ...(Object.keys(SPANS) as (keyof typeof SPANS)[]).map((label) => ({
      label,
      ...untilYesterday(today, label),
    })),
    { label: 'Today', startOn: today, endOn: today },
  ],
} satisfies Period;
