import type { Filter } from './filter';

/** Keeps each filter's name in the address as it is written, without dashes, where links from elsewhere spell it so. */
export function namedAsWritten<Table extends Record<string, Filter>>(table: Table): Table {
  return Object.fromEntries(
    Object.entries(table).map(([name, filter]) => [name, { ...filter, as: name }]),
  ) as Table;
}
