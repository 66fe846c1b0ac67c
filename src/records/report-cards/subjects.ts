import { toNumber } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';

export type Cell = string | number | boolean | null | undefined;

/** A part of a grade. Its score from 0 to 1 is a column of the shift summary, or is calculated from a row. */
export type Dimension = { title: string; description: string; weight: number } & (
  | { metric: string }
  | { calculation: (headers: readonly string[], row: readonly Cell[]) => Maybe<number> }
);

/** The column that tells how much a row counts in a mean. */
export const WEIGHT_COLUMN = 'shift_count';

/** Returns null if the column is missing, or if its cell holds no number. */
export function numberIn(column: string, headers: readonly string[], row: readonly Cell[]): number | null {
  const cell = row[headers.indexOf(column)];
  return typeof cell === 'boolean' ? null : toNumber(cell);
}

const CHECKED_IN = {
  title: 'Checked in',
  description: 'Shifts for which the driver checked in.',
  metric: 'check_in_pct',
};
const ON_TIME = {
  title: 'On time',
  description: 'Shifts for which the driver checked in by the start.',
  metric: 'on_time_check_in_pct',
};
const TRACKED = {
  title: 'Tracked',
  description: 'Hours during which the truck reported its position.',
  metric: 'gps_tracked_hours_pct',
};
const TIME_CARDS = {
  title: 'Time cards',
  description: 'Shifts whose time card was submitted.',
  metric: 'time_card_submission_pct',
};

export const SUBJECTS = {
  TRUCKER: [
    { ...CHECKED_IN, weight: 2 },
    { ...ON_TIME, weight: 3 },
    { ...TRACKED, weight: 3 },
    { ...TIME_CARDS, weight: 2 },
  ],
  CHECK_IN: [
    { ...CHECKED_IN, weight: 1 },
    { ...ON_TIME, weight: 1 },
  ],
} satisfies Record<string, readonly Dimension[]>;
