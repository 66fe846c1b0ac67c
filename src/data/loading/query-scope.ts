import { dasherized } from '@core/store/names';
import type { RecordNode } from '@core/store/record-node';
import type { RecordSchema } from '@core/store/record-schema';
import { groupToMap } from '@lib/lists/group-by';
import { classify } from '@lib/text/casing';
import { type Query, queryString } from '../server/query';
import { listedValues } from './long-filters';

const CHANGES_KEY = /^updated[-_]at[-_]min$/;
const NOT_ID_KEY = /^not[-_]id$/;

/** A time read from the clock, which differs in every request. Times that users choose are full minutes. */
const CLOCK_TIME = /T\d\d:\d\d:(?!00\.000Z)[\d.]+Z$/;

/**
 * Describes the records that a list query should return. Example: for the filter `{ customer: '5,6', status: 'open' }`, `key` holds
 * both values, `groupKey` only the status, and `matchesIds` tests a record's customer.
 */
export interface QueryScope {
  /** Queries with the same key should return the same records. */
  readonly key: string;
  /** The key without ids and owners. A live screen changes those whenever its list changes. */
  readonly groupKey: string;
  /** The response holds only recent changes, so a record that it lacks may still exist. */
  readonly returnsOnlyChanges: boolean;
  /** The ids of a "not-id" filter: the caller has these records already. */
  readonly excludedIds: readonly string[];
  /** Whether the filter's ids and owners include this record's. All other filters count as passed. */
  readonly matchesIds: (node: RecordNode) => boolean;
  /** Whether a record's own values pass the whole filter. Undefined if the filter asks for something that they do not tell. */
  readonly matches: ((node: RecordNode) => boolean) | undefined;
}

export function scopeOf(schema: RecordSchema, { filter = {}, sort, other }: Query): QueryScope {
  const entries = Object.entries(filter).filter(([, value]) => value !== undefined);
  const scopeEntries = entries.filter(([key]) => !CHANGES_KEY.test(key) && !NOT_ID_KEY.test(key));
  const idTests = scopeEntries.map(([key, value]) => idTest(schema, key, value));
  const tests = scopeEntries.map(([key, value], index) => idTests[index] ?? valueTest(schema, key, value));
  const keyEntries = scopeEntries.map(([key, value]) => [
    key,
    CLOCK_TIME.test(String(value)) ? 'now' : value,
  ]);
  const textOf = (some: unknown[][]) =>
    `${schema.name}?${queryString({ filter: Object.fromEntries(some), sort, other })}`;

  return {
    key: textOf(keyEntries),
    groupKey: textOf(keyEntries.filter((_, index) => !idTests[index])),
    returnsOnlyChanges: entries.some(([key, value]) => CHANGES_KEY.test(key) && value),
    excludedIds: entries.filter(([key]) => NOT_ID_KEY.test(key)).flatMap(([, value]) => listedValues(value)),
    matchesIds: (node) => idTests.every((test) => test?.(node) ?? true),
    matches: tests.every(Boolean) ? (node) => tests.every((test) => test?.(node)) : undefined,
  };
}

/**
 * Tests a record against one entry of the filter. Returns nothing unless the entry names ids: the record's own ("id")
 * or an owner's ("customer"). They come as "5,6", or with a type where several are possible: "Customer|5", "TimeCard|5+6".
 */
function idTest(
  schema: RecordSchema,
  key: string,
  value: unknown,
): ((node: RecordNode) => boolean) | undefined {
  const references = listedValues(value).flatMap((each) => {
    const [type, ids] = each.includes('|') ? each.split('|') : [undefined, each];
    return (ids ?? '').split('+').map((id) => ({ type, id }));
  });
  const referencesById = groupToMap(references, ({ id }) => id);
  const isListed = (node: RecordNode) =>
    referencesById.get(node.id)?.some(({ type }) => !type || isOfType(node, type)) ?? false;
  if (key === 'id') return isListed;

  const wireKey = dasherized(key);
  const field = schema.relationships.find((each) => each.kind === 'belongsTo' && each.wireKey === wireKey);
  if (!field) return undefined;

  return (node) => {
    // A subtype may store the field in another slot.
    const { slot } = node.schema.fields.get(field.name) ?? field;
    const owner = node.saved[slot] as RecordNode | null | undefined;
    return !!owner && isListed(owner);
  };
}

/** Tests a record against an entry such as `status: 'open,late'` or `start_on_min: '2026-06-01'`. Nothing if it has no such field. */
function valueTest(
  schema: RecordSchema,
  key: string,
  value: unknown,
): ((node: RecordNode) => boolean) | undefined {
  const [, name = dasherized(key), bound] = /^(.+)-(min|max)$/.exec(dasherized(key)) ?? [];
  const field = schema.attributes.find((each) => each.wireKey === name);
  if (!field) return undefined;

  const listed = listedValues(String(value));
  return ({ saved }) => {
    const own = saved[field.slot];
    if (own === undefined || own === null) return false;

    const sent = String(field.declared.transform.serialize(own));
    if (!bound) return listed.includes(sent);
    return bound === 'min'
      ? orderOf(sent) >= orderOf(String(value))
      : orderOf(sent) <= orderOf(String(value));
  };
}

/** For numbers, days and times. */
const orderOf = (text: string) => (Number.isNaN(Number(text)) ? Date.parse(text) : Number(text));

/** `type` is the server's name, such as "Customer". A record is also of the types that its own type extends. */
function isOfType({ schema }: RecordNode, type: string): boolean {
  return schema.kinds.some((kind) => classify(kind.slice(kind.lastIndexOf('.') + 1)) === type);
}
