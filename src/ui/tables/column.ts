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
  /** Names the column in a `Sort`; the header unless given. */
  key?: string;
  /** Sorts the column, and is shown unless there is a `cell`. A column without a value cannot be sorted. */
  value?: (item: Item) => Maybe<string | number | boolean | Date>;
  cell?: (item: Item) => ReactNode;
  /** The time zone of a row's times, for work that takes place somewhere. */
  zone?: (item: Item) => Zone;
  /** For a column of the type "number". */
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
  /** For names and other long texts. No other cells wrap. */
  wraps?: boolean;
  className?: string;
}

export interface Sort {
  by: string;
  direction: SortDirection;
}

/** The class of its cells. */
export function classOf({ wraps, className }: { wraps?: boolean; className?: string }): string {
  return cn(wraps && 'min-w-28 whitespace-normal wrap-anywhere', className);
}

export function keyOf({ key, header }: { key?: string; header: string }): string {
  return key ?? header;
}

/**
 * The figure that a table ends with, often its sum, stays in view while a wide one is scrolled. Buttons may follow it:
 * they have no name and no value.
 */
export function pinnedColumn<Item>(columns: readonly Column<Item>[]): Column<Item> | undefined {
  const last = columns.findLast(({ value, isHeaderHidden }) => value || !isHeaderHidden);

  return columns.length > 2 && last?.type === 'number' ? last : undefined;
}

/** Figures start with the largest and everything else with the first; a second click turns the order round. */
export function nextSort<Item>(column: Column<Item>, current: Maybe<Sort>): Sort {
  const by = keyOf(column);
  const isDescending = current?.by === by ? current.direction === 'ascending' : column.type === 'number';

  return { by, direction: isDescending ? 'descending' : 'ascending' };
}

/** Figures beneath one another are compared by their places, so all of a column's have the same decimals. */
export function withEvenFigures<Item>(column: Column<Item>, rows: readonly Item[]): Column<Item> {
  const { type, format, value } = column;
  if (type !== 'number' || !format || !value) return column;

  const values = rows.map((row) => toNumber(value(row)));
  return { ...column, format: withEvenDecimals(format, values) };
}

/** The rows with the longest text of each column. */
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

/** Ties keep their order, and blank values come last in either direction. */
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
