import type { DayRange } from '@lib/dates/day-ranges';
import { formatDay } from '@lib/dates/format-in-zone';
import { uniq } from '@lib/lists/uniq';
import { padTwoDigits } from '@lib/numbers/number-texts';
import { isBlank } from '@lib/values/presence';
import { nameIn, type SummaryRow } from '@records/summaries/summary-table';

/** The values by which shifts can be grouped. */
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

/**
 * Returns the levels for a request. If a period contains New Year, months and weeks need the year too. Otherwise January 2026
 * and January 2027 would be one row.
 */
export function levelsOver({ startOn, endOn }: DayRange, levels: readonly string[]): readonly string[] {
  if (startOn.slice(0, 4) === endOn.slice(0, 4) || levels.includes('year')) return levels;

  return uniq(levels.flatMap((level) => (['month', 'week'].includes(level) ? ['year', level] : [level])));
}

export function labelIn(row: SummaryRow, level: string): string {
  const name = nameIn(row, level);
  if (isBlank(name)) return 'Not set';
  if (level === 'date') return formatDay(name);

  // The server sends a month as its number.
  return (
    (level === 'month' && Number(name) && formatDay(`2000-${padTwoDigits(Number(name))}-01`, 'MMMM')) || name
  );
}
