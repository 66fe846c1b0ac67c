import { containsText } from '@lib/text/search';
import type { Option } from './option';

export interface Heading {
  heading: string;
}

/** The row that offers to create an entry from the typed text. */
export interface CreateRow {
  create: string;
}

/** A line of an open list: an option, a heading or the offer to create one. */
export type Row<Value> = Option<Value> | Heading | CreateRow;

/** Returns the options that match a search. `otherTitle` returns another name of an option, such as its translation. */
export function matchingOptions<Value>(
  options: readonly Option<Value>[],
  text: string,
  otherTitle: (option: Option<Value>) => string = () => '',
) {
  const wanted = text.trim();
  if (!wanted) return options;

  return options.filter((option) =>
    [option.label, option.description, otherTitle(option)].some((title) => containsText(title, wanted)),
  );
}

/** Puts headings between the options. Options without a group come first. The groups keep the order in which they first occur. */
export function groupedRows<Value>(options: readonly Option<Value>[]): readonly Row<Value>[] {
  if (!options.some((option) => option.group)) return options;

  const groups = new Map<string, Row<Value>[]>([['', []]]);
  for (const option of options) {
    const heading = option.group ?? '';
    const rows = groups.get(heading);
    if (rows) rows.push(option);
    else groups.set(heading, [{ heading }, option]);
  }
  return [...groups.values()].flat();
}

export function canCreate(options: readonly Option<unknown>[], text: string): boolean {
  const wanted = text.trim().toLowerCase();
  return wanted !== '' && !options.some(({ label }) => label.toLowerCase() === wanted);
}

export function isChoosable(row: Row<unknown> | undefined): boolean {
  if (!row || 'heading' in row) return false;
  return 'create' in row || !row.isDisabled;
}

/** Returns the index of the nearest row that can be chosen. It looks in `direction` first. Returns -1 if there is none. */
export function nearestChoosable(rows: readonly Row<unknown>[], index: number, direction: 1 | -1): number {
  const start = Math.max(0, Math.min(rows.length - 1, index));

  for (const step of [direction, -direction]) {
    for (let at = start; at >= 0 && at < rows.length; at += step) {
      if (isChoosable(rows[at])) return at;
    }
  }
  return -1;
}
