import { dasherized } from '@core/store/names';
import type { RecordNode } from '@core/store/record-node';
import type { RecordSchema } from '@core/store/record-schema';
import { groupToMap } from '@lib/lists/group-by';
import { classify } from '@lib/text/casing';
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
  /** What it asks for besides owners and ids. A live screen names others of those whenever its list changes. */
  readonly kind: string;
  readonly isForChanges: boolean;
  /** The caller holds these already, and wants only others. */
  readonly leftOut: readonly string[];
  /** Whether this record, or its owner, is among those that it names. */
  readonly names: (node: RecordNode) => boolean;
}

export function questionOf(schema: RecordSchema, { filter = {}, sort, other }: Query): Question {
  const given = Object.entries(filter).filter(([, value]) => value !== undefined);
  const lasting = given.filter(([key]) => !CHANGES_KEY.test(key) && !NOT_ID_KEY.test(key));
  const tests = lasting.map(([key, value]) => namingTest(schema, key, value));
  const asked = lasting.map(([key, value]) => [key, OF_CLOCK.test(String(value)) ? 'now' : value]);
  const textOf = (entries: unknown[][]) =>
    `${schema.name}?${queryString({ filter: Object.fromEntries(entries), sort, other })}`;

  return {
    key: textOf(asked),
    kind: textOf(asked.filter((_, index) => !tests[index])),
    isForChanges: given.some(([key, value]) => CHANGES_KEY.test(key) && value),
    leftOut: given.filter(([key]) => NOT_ID_KEY.test(key)).flatMap(([, value]) => listIn(value)),
    names: (node) => tests.every((test) => test?.(node) ?? true),
  };
}

/** For "id" and the to-ones. Their owners come as "5,6", or as "Customer|5" or "TimeCard|5+6" where they may be of several types. */
function namingTest(
  schema: RecordSchema,
  key: string,
  value: unknown,
): ((node: RecordNode) => boolean) | undefined {
  const references = listIn(value).flatMap((each) => {
    const [type, ids] = each.includes('|') ? each.split('|') : [undefined, each];
    return (ids ?? '').split('+').map((id) => ({ type, id }));
  });
  const named = groupToMap(references, ({ id }) => id);
  const isNamed = (node: RecordNode) =>
    named.get(node.id)?.some(({ type }) => !type || isOfType(node, type)) ?? false;
  if (key === 'id') return isNamed;

  const wireKey = dasherized(key);
  const field = schema.relationships.find((each) => each.kind === 'belongsTo' && each.wireKey === wireKey);
  if (!field) return undefined;

  return (node) => {
    // A subtype may keep it elsewhere.
    const { slot } = node.schema.fields.get(field.name) ?? field;
    const owner = node.saved[slot] as RecordNode | null | undefined;
    return !!owner && isNamed(owner);
  };
}

/** Whether the server's name for its type, or for what that extends, is this one. */
function isOfType({ schema }: RecordNode, type: string): boolean {
  return schema.kinds.some((kind) => classify(kind.slice(kind.lastIndexOf('.') + 1)) === type);
}
