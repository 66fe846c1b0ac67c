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
export class Question {
  /** The same for every query that should bring the same records. */
  readonly key: string;
  /** The same whichever owners or ids the query names. A live screen names others whenever its list changes. */
  readonly kind: string;
  readonly isForChanges: boolean;
  /** The caller holds these already, and wants only others. */
  readonly leftOut: readonly string[];
  private readonly conditions: readonly Condition[];

  constructor(
    readonly schema: RecordSchema,
    /** Further conditions that a question by id needs to bring all. */
    private readonly hiddenUnless: Readonly<Record<string, string>>,
    { filter = {}, sort, other }: Query,
  ) {
    const given = Object.entries(filter).filter(([, value]) => value !== undefined);
    const lasting = given.filter(([key]) => !CHANGES_KEY.test(key) && !NOT_ID_KEY.test(key));

    const asked = Object.fromEntries(
      lasting.map(([key, value]) => [key, OF_CLOCK.test(String(value)) ? 'now' : value]),
    );
    const general = lasting
      .filter(([key]) => this.namesRecords(dasherized(key)))
      .map(([key]) => [key, 'some']);

    const textOf = (parts: Query['filter']) =>
      `${schema.name}?${queryString({ filter: parts, sort, other })}`;
    this.key = textOf(asked);
    this.kind = textOf({ ...asked, ...Object.fromEntries(general) });
    this.isForChanges = given.some(([key, value]) => CHANGES_KEY.test(key) && value);
    this.leftOut = given.filter(([key]) => NOT_ID_KEY.test(key)).flatMap(([, value]) => listIn(value));
    this.conditions = lasting.map(([key, value]) => conditionOf(dasherized(key), value));
  }

  /** The question names nothing but ids and owners, so `admits` knows all that it should bring. */
  get isPlain(): boolean {
    return (
      this.conditions.length > 0 &&
      this.conditions.every(({ key }) => key in this.hiddenUnless || this.namesRecords(key))
    );
  }

  /** Whether it is one of the records, or belongs to one of the owners, that the question names. */
  names(node: RecordNode): boolean {
    const naming = this.conditions.filter(({ key }) => this.namesRecords(key));
    return naming.length > 0 && naming.every((condition) => this.passes(node, condition));
  }

  /** `undefined` is "only the server can tell". */
  admits(node: RecordNode): boolean | undefined {
    const verdicts = this.conditions.map((condition) => this.passes(node, condition));

    return verdicts.includes(false) ? false : verdicts.includes(undefined) ? undefined : true;
  }

  private namesRecords(key: string): boolean {
    return key === 'id' || ownerField(this.schema, key) !== undefined;
  }

  private passes(node: RecordNode, { key, values, ownerIds }: Condition): boolean | undefined {
    if (key === 'id') return values.has(node.id);

    const all = this.hiddenUnless[key];
    if (all) return listIn(all).every((each) => values.has(each)) || undefined;

    const field = ownerField(node.schema, key);
    const owner = field && (node.savedLink(field) as RecordNode | null | undefined);
    return owner ? ownerIds.has(owner.id) : undefined;
  }
}

/** One key of the filter, read once for the thousands of records that it may be held against. */
interface Condition {
  readonly key: string;
  readonly values: ReadonlySet<string>;
  /** The ids in "5,6", and in "Customer|5" or "TimeCard|5+6", where the owner may be of several types. */
  readonly ownerIds: ReadonlySet<string>;
}

function conditionOf(key: string, value: unknown): Condition {
  const values = listIn(value);
  const ownerIds = values.flatMap((each) => each.slice(each.indexOf('|') + 1).split('+'));

  return { key, values: new Set(values), ownerIds: new Set(ownerIds) };
}

function ownerField({ relationships }: RecordSchema, wireKey: string) {
  return relationships.find((field) => field.kind === 'belongsTo' && field.wireKey === wireKey);
}
