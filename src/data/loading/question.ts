import { dasherized } from '@core/store/names';
import type { RecordNode } from '@core/store/record-node';
import type { RecordSchema } from '@core/store/record-schema';
import { type Query, queryString } from '../server/query';
import { listIn } from './long-filters';

/** Brings only what has changed, so its response says nothing of what has left. */
const CHANGES_KEY = /^updated[-_]at[-_]min$/;
const NOT_ID_KEY = /^not[-_]id$/;

/** A moment that comes from the clock, and so is another each time. Those that users choose are full minutes. */
const OF_CLOCK = /T\d\d:\d\d:(?!00\.000Z)[\d.]+Z$/;

/** What a query's filter says about the records that will come, as far as that can be told without the server. */
export interface Question {
  /** The same for every query that should bring the same records. */
  readonly key: string;
  /** The same whichever owners or ids the query names. A live screen names others whenever its list changes. */
  readonly kind: string;
  readonly isForChanges: boolean;
  /** The caller holds these already, and wants only others. */
  readonly leftOut: readonly string[];
  /** Whether it names this record, or its owner. Absent when it names none. */
  readonly names?: (node: RecordNode) => boolean;
  /** It asks for nothing else, so it should bring all that it names. */
  readonly isPlain: boolean;
}

export function questionOf(
  schema: RecordSchema,
  /** Further conditions that a question by id needs to bring all. */
  hiddenUnless: Readonly<Record<string, string>>,
  { filter = {}, sort, other }: Query,
): Question {
  const given = Object.entries(filter).filter(([, value]) => value !== undefined);
  const lasting = given.filter(([key]) => !CHANGES_KEY.test(key) && !NOT_ID_KEY.test(key));
  const naming = new Map(lasting.flatMap(([key, value]) => namingTest(schema, key, value) ?? []));
  const tests = [...naming.values()];
  const hidesNone = (key: string, value: unknown) => {
    const all = hiddenUnless[dasherized(key)];
    return all !== undefined && listIn(all).every((each) => listIn(value).includes(each));
  };

  const textOf = (valueOf: (key: string, value: unknown) => unknown) => {
    const asked = Object.fromEntries(lasting.map(([key, value]) => [key, valueOf(key, value)]));
    return `${schema.name}?${queryString({ filter: asked, sort, other })}`;
  };
  const lastingValue = (value: unknown) => (OF_CLOCK.test(String(value)) ? 'now' : value);

  return {
    key: textOf((_, value) => lastingValue(value)),
    kind: textOf((key, value) => (naming.has(key) ? 'some' : lastingValue(value))),
    isForChanges: given.some(([key, value]) => CHANGES_KEY.test(key) && value),
    leftOut: given.filter(([key]) => NOT_ID_KEY.test(key)).flatMap(([, value]) => listIn(value)),
    names: tests.length > 0 ? (node) => tests.every((test) => test(node)) : undefined,
    isPlain: lasting.length > 0 && lasting.every(([key, value]) => naming.has(key) || hidesNone(key, value)),
  };
}

/** For "id" and the to-ones. Their owners come as "5,6", or as "Customer|5" or "TimeCard|5+6" where they may be of several types. */
function namingTest(
  schema: RecordSchema,
  key: string,
  value: unknown,
): [[string, (node: RecordNode) => boolean]] | undefined {
  const ids = new Set(listIn(value).flatMap((each) => each.slice(each.indexOf('|') + 1).split('+')));
  if (key === 'id') return [[key, (node) => ids.has(node.id)]];

  const wireKey = dasherized(key);
  const field = schema.relationships.find((each) => each.kind === 'belongsTo' && each.wireKey === wireKey);
  if (!field) return undefined;

  const ownerOf = (node: RecordNode) => {
    // A subtype may keep it elsewhere.
    const { slot } = node.schema.fields.get(field.name) ?? field;
    return node.saved[slot] as RecordNode | null | undefined;
  };
  return [[key, (node) => ids.has(ownerOf(node)?.id ?? '')]];
}
