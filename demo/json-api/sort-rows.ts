import type { Row } from '../database/row';
import { StoredRow } from '../database/stored-row';
import type { Context } from '../engine/context';
import { Random } from '../engine/random';
import { badRequest } from '../engine/refusal';
import type { RuleBook } from '../engine/rule-book';
import { dashed, type ResourceType } from '../schema/resource-type';
import { isFieldPath, pathReader } from './field-path';

const collator = new Intl.Collator('en', { numeric: true });

export function sortRows(
  rows: readonly Row[],
  sort: readonly string[],
  type: ResourceType,
  rules: RuleBook,
  context: Context,
): readonly Row[] {
  if (sort.length === 0) return rows;

  const readers = sort.map((term) => sortReader(term.replace(/^-/, ''), type, rules, context));
  const directions = sort.map((term) => (term.startsWith('-') ? -1 : 1));

  const rankAmongEquals = orderOfEquals(context.url.search);

  return rows
    .map((row) => ({ row, values: readers.map((read) => read(row)) }))
    .sort((a, b) => {
      for (const [index, direction] of directions.entries()) {
        const order = compare(a.values[index], b.values[index]);
        if (order !== 0) return order * direction;
      }
      return rankAmongEquals(a.row) - rankAmongEquals(b.row);
    })
    .map(({ row }) => row);
}

/**
 * A database may put equal rows in another order for each page, so that some rows come twice and others never.
 * Here the order follows from the address, so that a test sees the same on every run.
 */
function orderOfEquals(address: string): (row: Row) => number {
  const seed = new Random(address).integer(1, 2 ** 30);
  return ({ id }) => Math.imul(Number(id) ^ seed, 0x9e_37_79_b1) >>> 0;
}

function sortReader(
  name: string,
  type: ResourceType,
  rules: RuleBook,
  context: Context,
): (row: Row) => unknown {
  const special = rules.of(type).sorts[dashed(name)];
  if (typeof special === 'function') return (row) => special(row, context);

  const path = (special ?? name).split('.');
  const { schema } = context.db;
  if (!isFieldPath(schema, schema.family(type.type), path)) {
    throw badRequest(`${type.type} cannot be sorted by "${name}".`, 'sort');
  }

  const read = pathReader(path);
  return (row) => {
    const [value] = read(row);
    return value instanceof StoredRow ? value.id : value;
  };
}

/** Empty values sort last, as in SQL. */
function compare(a: unknown, b: unknown): number {
  if (a === b) return 0;
  if (a == null || b == null) return Number(a == null) - Number(b == null);

  const difference = Number(a) - Number(b);
  if (!Number.isNaN(difference)) return difference;
  return typeof a === 'string' && typeof b === 'string' ? collator.compare(a, b) : 0;
}
