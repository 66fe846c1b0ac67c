import { formatDay } from '@lib/dates/format-in-zone';

/** The part of a day for which the weather is judged. */
export const WINDOWS = [
  { value: 'day', label: 'Days' },
  { value: 'night', label: 'Nights' },
];

export const AGG_LEVELS = [
  { value: 'week', label: 'Week' },
  { value: 'month', label: 'Month' },
  { value: 'year', label: 'Year' },
];

const A_SUNDAY = '2000-01-02';

/** Returns the name of a weekday. 0 is Sunday. */
export const weekdayName = (weekday: number): string =>
  formatDay(A_SUNDAY.replace('02', `0${weekday + 2}`), 'ddd');
