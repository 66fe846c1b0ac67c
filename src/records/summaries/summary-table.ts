import { uniqBy } from '@lib/lists/uniq';
import { toNumber } from '@lib/numbers/parse-number';
import { isBlank, isPresent, type Maybe } from '@lib/values/presence';
import type { Cell } from '../report-cards/subjects';

/** A row of a summary. The keys are the server's column names, as in `row.tons_sum`. */
export type SummaryRow = Readonly<Record<string, Cell>>;

interface SummaryResponse {
  /** The columns by which the rows are grouped. */
  levels: readonly string[];
  headers: readonly string[];
  values: readonly (readonly Cell[])[];
  /** Whether the last row without any group is the total. Other such rows are groups, for example the shifts without a driver. */
  hasTotal?: boolean;
}

const PRODUCT_PREFIX = 'Ovan ';

/** The table that the server has returned for a summary. */
export class SummaryTable {
  readonly levels: readonly string[];
  readonly headers: readonly string[];
  readonly values: readonly (readonly Cell[])[];

  /** The rows in the server's order, without the total. */
  readonly rows: readonly SummaryRow[];
  readonly total: SummaryRow | undefined;

  constructor({ levels, headers, values, hasTotal }: SummaryResponse) {
    this.levels = levels;
    this.headers = headers;
    this.values = values;

    // `Object.fromEntries` would be slower here, because it needs an array for each cell, and a year has 40,000 of them.
    const rows = values.map((cells) => {
      const row: Record<string, Cell> = {};
      headers.forEach((key, index) => {
        row[key] = cells[index];
      });

      return row;
    });
    const isBlankGroup = (row: SummaryRow) =>
      levels.every((level) => isBlank(row[level]) && isBlank(row[`${level}_name`]));

    this.total = hasTotal ? rows.findLast(isBlankGroup) : undefined;
    this.rows = rows.filter((row) => row !== this.total);
  }

  /** Returns a figure from the first row of a group, as in `getMetric(['7'], 'tons_sum')`. */
  getMetric(levelValues: readonly Cell[], column: string): number | null {
    const isMatch = (row: SummaryRow) =>
      levelValues.every((value, index) => String(row[this.levels[index] ?? '']) === String(value));

    return figureIn(this.rows.find(isMatch), column);
  }

  /** Returns the branches, planners or the like that have rows, without repeats. */
  membersOf(level: string): { id: string; name: string }[] {
    const members = this.rows
      .filter((row) => isPresent(row[level]))
      .map((row) => ({ id: String(row[level]), name: nameIn(row, level) }));

    return uniqBy(members, 'id');
  }
}

/** Returns the name in a row, or else the value without a name. */
export function nameIn(row: SummaryRow, level: string): string {
  const name = String(row[`${level}_name`] ?? row[level] ?? '');

  return level === 'broker' ? name.replace(PRODUCT_PREFIX, '') : name;
}

/** Returns a figure, which the server may send as text. Returns null if the cell has no number. */
export function figureIn(row: Maybe<SummaryRow>, column: string): number | null {
  const cell = row?.[column];

  return typeof cell === 'boolean' ? null : toNumber(cell);
}
