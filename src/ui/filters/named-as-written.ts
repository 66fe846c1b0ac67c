import type { Filter } from './filter';

/** Keeps the names of these filters as they are written, without dashes, because links from elsewhere use them. */
export function namedAsWritten<Table extends Record<string, Filter>>(table: Table): Table {
  return Object.fromEntries(
    Object.entries(table).map(([name, filter]) => [name, { ...filter, as: name }]),
  ) as Table;
}
