import { type ErrorObject, isOutage } from '@core/errors/server-error';
import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { type Loadable, mapLoadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { type Changes, IncrementalLoad } from '../polling/incremental-load';
import type { BaseModel } from '../records/base-model';
import { FRESH_FOR_MS } from '../store/fetch-times';
import { Holdings } from '../store/holdings';
import { Store } from '../store/store';
import { LoadedOnce } from './loaded-once';
import { QueryAll, type QueryAllQuery } from './query-all';

export interface RecordListRules<Item> {
  /** Null for a list without a scope, which is empty and asks nothing. */
  query: QueryAllQuery<Item> | null;
  /** Which of the store's records are listed, so that one saved later joins. Without it, those that the server returned for it. */
  holds?: (record: Item, wasReturned: boolean) => boolean;
  /** Without it, the server's order, with later arrivals last. */
  orderBy?: (record: Item) => Maybe<string>;
  /** Other types whose saves change this list, such as the memberships behind a list of users. */
  changesWith?: readonly RecordName[];
  /** What to ask for whenever a view comes back to the list. Without it, the list loads again only when it is stale. */
  refreshes?: 'all' | { sinceFilter: string };
}

/**
 * The saved records of one scope, such as a branch's truckers: loaded once, then read live from the store. It is stale
 * after a save of its resource, or after a few minutes, and then loads again when it is next shown or asked for.
 */
export class RecordList<Name extends RecordName> implements Loadable<readonly RecordOf<Name>[]> {
  @tracked private accessor returned: ReadonlySet<RecordOf<Name>> = new Set();

  /** When the last successful load began, by the clock and in the store's order of requests. */
  private lastLoad: { at: Date; moment: number } | undefined;
  private readonly loaded: LoadedOnce<void>;
  private readonly incremental: IncrementalLoad;

  constructor(
    private readonly owner: Owner,
    readonly type: Name,
    private readonly rules: RecordListRules<RecordOf<Name>>,
  ) {
    this.incremental = new IncrementalLoad(owner);
    this.loaded = new LoadedOnce(owner, () => this.fetch(), {
      reloadsWhenShown: !!rules.refreshes,
      isStale: () => this.isStale,
    });
  }

  get value(): readonly RecordOf<Name>[] | undefined {
    return this.loaded.isLoaded ? this.records : undefined;
  }

  /** Also what has come so far of the first load, for a long list that can begin with its first page. */
  get arrived(): readonly RecordOf<Name>[] {
    return this.value ?? (this.isLoading ? this.records : []);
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

  /** A stale list that cannot reach the server returns what it has. */
  load(): Run<readonly RecordOf<Name>[]> {
    return this.recordsAfter(() => this.loadOrKeep());
  }

  reload(): Run<readonly RecordOf<Name>[]> {
    return this.recordsAfter(() => this.loaded.reload());
  }

  /** A part of this list, which shares its load. */
  narrowed(keeps: (record: RecordOf<Name>) => boolean): Loadable<readonly RecordOf<Name>[]> {
    return mapLoadable(this, (records) => records.filter(keeps));
  }

  @cached private get records(): readonly RecordOf<Name>[] {
    const { holds = (_, wasReturned) => wasReturned, orderBy } = this.rules;
    if (!this.rules.query) return [];

    const held = new Set(this.owner.use(Store).peekAll(this.type));
    const records = [...new Set([...this.returned, ...held])].filter(
      (record) => held.has(record) && isListed(record) && holds(record, this.returned.has(record)),
    );

    return orderBy ? sortBy(records, orderBy) : records;
  }

  private get isStale(): boolean {
    const { lastLoad, owner, rules } = this;
    if (!lastLoad) return false;

    const { cache, catalog } = owner.use(Holdings);
    const wasSaved = (type: string) => cache.wasSavedSince(catalog.schemaOrStandIn(type), lastLoad.moment);
    const age = owner.use(Clock).now().getTime() - lastLoad.at.getTime();

    return age > FRESH_FOR_MS || [this.type, ...(rules.changesWith ?? [])].some(wasSaved);
  }

  private *loadOrKeep(): Flow {
    try {
      yield* this.loaded.load();
    } catch (failure) {
      if (!this.lastLoad || !isOutage(failure)) throw failure;
    }
  }

  private recordsAfter(load: () => Run<void> | Flow): Run<readonly RecordOf<Name>[]> {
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
    const started = {
      at: this.owner.use(Clock).now(),
      moment: this.owner.use(Holdings).cache.history.moment,
    };
    const sinceFilter = typeof refreshes === 'object' ? refreshes.sinceFilter : undefined;

    yield* this.incremental.load('', (changes) => this.fetchRecords(query, sinceFilter, changes), {
      force: !sinceFilter,
    });
    this.lastLoad = started;
  }

  private *fetchRecords(
    query: QueryAllQuery<RecordOf<Name>>,
    sinceFilter: string | undefined,
    { 'updated-at-min': since }: Changes,
  ): Flow {
    const onPageLoad = (page: readonly RecordOf<Name>[]) => {
      if (!this.lastLoad) this.returned = new Set([...this.returned, ...page]);
    };
    const filter = { ...query.filter, ...(sinceFilter && since && { [sinceFilter]: since }) };
    const records = yield* this.owner.use(QueryAll).perform(this.type, { ...query, filter, onPageLoad });

    this.returned = new Set(since ? [...this.returned, ...records] : records);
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
