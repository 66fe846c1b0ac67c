import type { Zone } from '@lib/dates/zone';
import { compareValues } from '@lib/lists/sort-by';
import { type NumberFormat, withEvenDecimals } from '@lib/numbers/format-number';
import { toNumber } from '@lib/numbers/parse-number';
import { compact, isBlank, type Maybe } from '@lib/values/presence';
import { cn } from '@ui/theme/cn';
import type { ReactNode } from 'react';
import type { CellLook, SortDirection } from './table-parts';

export interface Column<Item> extends CellLook {
  header: string;
  /** The column's name in a `Sort`. By default, its header. */
  key?: string;
  /** Returns the value that sorts the column, and shows if there is no `cell`. Without it, the column cannot be sorted. */
  value?: (item: Item) => Maybe<string | number | boolean | Date>;
  cell?: (item: Item) => ReactNode;
  /** Returns the time zone for the times of a row, such as that of its job site. */
  zone?: (item: Item) => Zone;
  /** The format of the numbers, if the column has the type "number". */
  format?: NumberFormat;
  /**
   * The cell in the last row. "sum" adds the values up, and shows them in the column's format. The first column says "Total"
   * unless it has a total of its own.
   */
  total?: 'sum' | ((items: readonly Item[]) => ReactNode);
  hidden?: boolean;
  /** Left out on a phone, so that the columns that matter most fit. */
  isWideOnly?: boolean;
  isHeaderHidden?: boolean;
  ignoreInDocExport?: boolean;
  /** Lets the cells wrap. Set it for names and other long texts. */
  wraps?: boolean;
  className?: string;
}

export interface Sort {
  by: string;
  direction: SortDirection;
}

/** Returns the class for the cells of a column. */
export function classOf({ wraps, className }: { wraps?: boolean; className?: string }): string {
  return cn(wraps && 'min-w-28 whitespace-normal wrap-anywhere', className);
}

export function keyOf({ key, header }: { key?: string; header: string }): string {
  return key ?? header;
}

/**
 * Returns the last column with a figure, often a sum. It stays in view while a wide table is scrolled. Columns with buttons may
 * follow it. They have no visible header and no value.
 */
export function pinnedColumn<Item>(columns: readonly Column<Item>[]): Column<Item> | undefined {
  const last = columns.findLast(({ value, isHeaderHidden }) => value || !isHeaderHidden);

  return columns.length > 2 && last?.type === 'number' ? last : undefined;
}

/**
 * Returns the order after a click on the header. Numbers start with the largest, and all other values with the first. A second
 * click reverses the order.
 */
export function nextSort<Item>(column: Column<Item>, current: Maybe<Sort>): Sort {
  const by = keyOf(column);
  const isDescending = current?.by === by ? current.direction === 'ascending' : column.type === 'number';

  return { by, direction: isDescending ? 'descending' : 'ascending' };
}

/** Gives all numbers of a column the same number of decimals, so that they can be compared line by line. */
export function withEvenFigures<Item>(column: Column<Item>, rows: readonly Item[]): Column<Item> {
  const { type, format, value } = column;
  if (type !== 'number' || !format || !value) return column;

  const values = rows.map((row) => toNumber(value(row)));
  return { ...column, format: withEvenDecimals(format, values) };
}

/** Returns the rows that contain the longest text of any column. */
export function widestRows<Item>(rows: readonly Item[], columns: readonly Column<Item>[]): ReadonlySet<Item> {
  const widest = columns.map(({ value, type }) => {
    const found: { row?: Item; length: number } = { length: 0 };
    for (const row of value && type !== 'number' ? rows : []) {
      const { length } = String(value?.(row) ?? '');
      if (length > found.length) Object.assign(found, { row, length });
    }
    return found.row;
  });

  return new Set(compact(widest));
}

/** Sorts the rows. Rows with equal values keep their order. Blank values always come last. */
export function sortRows<Item>(
  rows: readonly Item[],
  columns: readonly Column<Item>[],
  sort: Maybe<Sort>,
): readonly Item[] {
  const { value, type } = columns.find((column) => keyOf(column) === sort?.by) ?? {};
  if (!value) return rows;

  const sign = sort?.direction === 'descending' ? -1 : 1;

  return rows
    .map((row) => ({ row, key: type === 'number' ? toNumber(value(row)) : value(row) }))
    .toSorted((a, b) => Number(isBlank(a.key)) - Number(isBlank(b.key)) || sign * compareValues(a.key, b.key))
    .map(({ row }) => row);
}
