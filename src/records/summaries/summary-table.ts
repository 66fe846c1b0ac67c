import { uniqBy } from '@lib/lists/uniq';
import { toNumber } from '@lib/numbers/parse-number';
import { isBlank, isPresent, type Maybe } from '@lib/values/presence';
import type { Cell } from '../report-cards/subjects';

/** A row of a summary, by the server's column names: `row.tons_sum`. */
export type SummaryRow = Readonly<Record<string, Cell>>;

interface SummaryResponse {
  /** The levels by which the rows are grouped. */
  levels: readonly string[];
  headers: readonly string[];
  values: readonly (readonly Cell[])[];
  /** Whether the last row without a value in any level is the total. Any other is a group, of shifts without a driver say. */
  hasTotal?: boolean;
}

const PRODUCT_PREFIX = 'Ovan ';

/** The server's response to a summary, ready to be read. */
export class SummaryTable {
  readonly levels: readonly string[];
  readonly headers: readonly string[];
  readonly values: readonly (readonly Cell[])[];

  /** The groups in the server's order. The total is not among them, so they can be added up. */
  readonly rows: readonly SummaryRow[];
  readonly total: SummaryRow | undefined;

  constructor({ levels, headers, values, hasTotal }: SummaryResponse) {
    this.levels = levels;
    this.headers = headers;
    this.values = values;

    const rows = values.map((cells) => Object.fromEntries(headers.map((key, index) => [key, cells[index]])));
    const isBlankGroup = (row: SummaryRow) =>
      levels.every((level) => isBlank(row[level]) && isBlank(row[`${level}_name`]));

    this.total = hasTotal ? rows.findLast(isBlankGroup) : undefined;
    this.rows = rows.filter((row) => row !== this.total);
  }

  /** A figure of the first row with these values in its levels. Ids match as text: `getMetric(['7'], 'tons_sum')`. */
  getMetric(levelValues: readonly Cell[], column: string): number | null {
    const isMatch = (row: SummaryRow) =>
      levelValues.every((value, index) => String(row[this.levels[index] ?? '']) === String(value));

    return figureIn(this.rows.find(isMatch), column);
  }

  /** The different branches, planners or the like of one level, in the server's order. */
  membersOf(level: string): { id: string; name: string }[] {
    const members = this.rows
      .filter((row) => isPresent(row[level]))
      .map((row) => ({ id: String(row[level]), name: nameIn(row, level) }));

    return uniqBy(members, 'id');
  }
}

/** Returns the name of a row's level, or else its value. */
export function nameIn(row: SummaryRow, level: string): string {
  const name = String(row[`${level}_name`] ?? row[level] ?? '');

  return level === 'broker' ? name.replace(PRODUCT_PREFIX, '') : name;
}

/** Null for a cell that is missing, blank or no number. The server sends some figures as text. */
export function figureIn(row: Maybe<SummaryRow>, column: string): number | null {
  const cell = row?.[column];

  return typeof cell === 'boolean' ? null : toNumber(cell);
}
