import { formatDay } from '@lib/dates/format-in-zone';
import { padTwoDigits } from '@lib/numbers/number-texts';
import { isBlank } from '@lib/values/presence';
import { nameIn, type SummaryRow } from '@records/summaries/summary-table';

/** What shifts can be grouped by. */
export const LEVELS = {
  broker: 'Branch',
  customer: 'Customer',
  trucker: 'Trucker',
  driver: 'Driver',
  planner: 'Planner',
  contractor: 'Contractor',
  job_number: 'Job Number',
  date: 'Date',
  week: 'Week',
  month: 'Month',
  year: 'Year',
};

export type Level = keyof typeof LEVELS;

export function isLevel(key: string): key is Level {
  return Object.hasOwn(LEVELS, key);
}

export function isCalendarLevel(level: Level): boolean {
  return ['date', 'week', 'month', 'year'].includes(level);
}

export function labelIn(row: SummaryRow, level: string): string {
  const name = nameIn(row, level);
  if (isBlank(name)) return 'Not set';
  if (level === 'date') return formatDay(name);

  // Months come as their numbers.
  return (
    (level === 'month' && Number(name) && formatDay(`2000-${padTwoDigits(Number(name))}-01`, 'MMMM')) || name
  );
}
