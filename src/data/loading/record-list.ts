import type { ErrorObject } from '@core/errors/server-error';
import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { type Loadable, mapLoadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { sortByLetters } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { BaseModel } from '../records/base-model';
import { Store } from '../store/store';
import { LoadedOnce } from './loaded-once';
import { QueryAll, type QueryAllQuery } from './query-all';

export interface RecordListRules<Item> {
  /** Null for a list without a scope, which is empty and asks nothing. */
  query: QueryAllQuery<Item> | null;
  /** Which of the store's records are listed, so that one saved later joins. Without it, those that the server answered. */
  holds?: (record: Item, wasAnswered: boolean) => boolean;
  /** Without it, the server's order, with later arrivals last. */
  orderBy?: (record: Item) => Maybe<string>;
  /** What to ask for when a view comes back to a list that has been loaded. Nothing, unless given. */
  refreshes?: 'all' | { sinceFilter: string };
}

/** The saved records of one scope, such as a branch's truckers: loaded once, then read live from the store. */
export class RecordList<Name extends RecordName> implements Loadable<readonly RecordOf<Name>[]> {
  @tracked private accessor answered: ReadonlySet<RecordOf<Name>> = new Set();

  private lastQueriedAt: string | undefined;
  private readonly loaded: LoadedOnce<void>;

  constructor(
    private readonly owner: Owner,
    readonly type: Name,
    private readonly rules: RecordListRules<RecordOf<Name>>,
  ) {
    this.loaded = new LoadedOnce(owner, () => this.fetch(), { reloadsWhenShown: !!rules.refreshes });
  }

  get value(): readonly RecordOf<Name>[] | undefined {
    return this.loaded.isLoaded ? this.records : undefined;
  }

  get isLoading(): boolean {
    return this.loaded.isLoading;
  }

  get errors(): readonly ErrorObject[] {
    return this.loaded.errors;
  }

  readonly retry = (): void => this.loaded.retry();

  /** `reload` for a handler, which does not wait. */
  readonly refresh = (): void => this.loaded.refresh();

  load(): Run<readonly RecordOf<Name>[]> {
    return this.recordsAfter(() => this.loaded.load());
  }

  reload(): Run<readonly RecordOf<Name>[]> {
    return this.recordsAfter(() => this.loaded.reload());
  }

  /** A part of this list, which shares its load. */
  narrowed(keeps: (record: RecordOf<Name>) => boolean): Loadable<readonly RecordOf<Name>[]> {
    return mapLoadable(this, (records) => records.filter(keeps));
  }

  @cached private get records(): readonly RecordOf<Name>[] {
    const { holds = (_, wasAnswered) => wasAnswered, orderBy } = this.rules;
    if (!this.rules.query) return [];

    const held = new Set(this.owner.use(Store).peekAll(this.type));
    const records = [...new Set([...this.answered, ...held])].filter(
      (record) => held.has(record) && isListed(record) && holds(record, this.answered.has(record)),
    );

    return orderBy ? sortByLetters(records, orderBy) : records;
  }

  private recordsAfter(load: () => Run<void>): Run<readonly RecordOf<Name>[]> {
    const read = () => this.records;

    return spawn(this.owner, function* () {
      yield* load();
      return read();
    });
  }

  private *fetch(): Flow {
    const { query, refreshes } = this.rules;
    if (!query) return;

    // Taken beforehand, so that a change made during the load is caught by the next one.
    const startedAt = this.owner.use(Clock).now().toISOString();
    const since =
      typeof refreshes === 'object' && this.lastQueriedAt
        ? { [refreshes.sinceFilter]: this.lastQueriedAt }
        : undefined;

    const records = yield* this.owner
      .use(QueryAll)
      .perform(this.type, { ...query, filter: { ...query.filter, ...since } });

    this.answered = new Set(since ? [...this.answered, ...records] : records);
    this.lastQueriedAt = startedAt;
  }
}

/** A record stays listed while its deletion is under way, since that may be refused. */
export function isListed(record: BaseModel): boolean {
  return !record.isNew && (!record.isDeleted || record.isSaving);
}

/** One `RecordList` for each scope. Declare it on a service. A blank id gives an empty list. */
export function recordLists<Name extends RecordName>(
  owner: Owner,
  type: Name,
  rulesFor: (scopeId: string) => RecordListRules<RecordOf<Name>>,
): (scopeId: Maybe<string>) => RecordList<Name> {
  const lists = new Map<string, RecordList<Name>>();

  return (scopeId) => {
    const key = scopeId ?? '';
    const list = lists.get(key) ?? new RecordList(owner, type, key ? rulesFor(key) : { query: null });
    lists.set(key, list);

    return list;
  };
}
