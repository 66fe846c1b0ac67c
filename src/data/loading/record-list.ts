import { type ErrorObject, isOutage } from '@core/errors/server-error';
import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { NODE } from '@core/store/store-record';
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

/**
 * Set this as `freshForMs` for the people and vehicles that users assign to work. Each dialog then loads the list again, because a
 * colleague may just have added the driver who is wanted. The parts of one dialog share the load.
 */
export const FRESH_FOR_ONE_CHOICE_MS = 10_000;

export interface RecordListRules<Item> {
  /** Null for a list that is always empty and sends no request. */
  query: QueryAllQuery<Item> | null;
  /**
   * Tests each record in the store, so that a record which is created later joins the list at once. Without this, the list
   * has only the records that the server returned for it.
   */
  holds?: (record: Item, wasReturned: boolean) => boolean;
  /** Without this, the records keep the server's order, and new ones come last. */
  orderBy?: (record: Item) => Maybe<string>;
  /** Other types whose saves make this list stale. A list of users names memberships, because adding one adds a user. */
  changesWith?: readonly RecordName[];
  /**
   * Loads again whenever a view opens the list: everything (`all`), or only what has changed since the last load. Without
   * this, the list loads again only when it is stale.
   */
  refreshes?: 'all' | { sinceFilter: string };
  /** The list is stale after so many milliseconds. By default, after five minutes. */
  freshForMs?: number;
}

/**
 * A list that many screens share, such as a branch's truckers. It loads once, and then shows the store's records, with all
 * changes to them.
 *
 * The list is stale five minutes after its load, or as soon as a record of its type is saved. It then loads again when a view
 * or a task next needs it.
 */
export class RecordList<Name extends RecordName> implements Loadable<readonly RecordOf<Name>[]> {
  @tracked private accessor returnedRecords: ReadonlySet<RecordOf<Name>> = new Set();

  /**
   * The records that seemed to belong to the list before its last full load, but that this load did not return. Example: a plan's
   * page has loaded a cost code, which a colleague has deleted since.
   */
  @tracked private accessor absentRecords: ReadonlySet<RecordOf<Name>> = new Set();

  /** When the last successful load began: by the clock, and as a moment of the store's `WriteHistory`. */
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

  /** Like `value`, but during the first load it has the pages that have arrived so far. */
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

  /** `reload` for event handlers: nobody waits for the result. */
  readonly refresh = (): void => this.loaded.refresh();

  /** Loads the list if needed. If the server cannot be reached, a stale list returns its old records. */
  load(): Run<readonly RecordOf<Name>[]> {
    return this.recordsAfter(() => this.loadOrKeep());
  }

  reload(): Run<readonly RecordOf<Name>[]> {
    return this.recordsAfter(() => this.loaded.reload());
  }

  /** Returns a second list with only the records that pass the test. Both lists share one load. */
  narrowed(keeps: (record: RecordOf<Name>) => boolean): Loadable<readonly RecordOf<Name>[]> {
    return mapLoadable(this, (records) => records.filter(keeps));
  }

  @cached private get records(): readonly RecordOf<Name>[] {
    const { query, orderBy } = this.rules;
    if (!query) return [];

    const held = new Set(this.owner.use(Store).peekAll(this.type));
    const records = [...new Set([...this.returnedRecords, ...held])].filter(
      (record) => held.has(record) && this.holds(record),
    );

    return orderBy ? sortBy(records, orderBy) : records;
  }

  private holds(record: RecordOf<Name>): boolean {
    const wasReturned = this.returnedRecords.has(record);
    if (!isListed(record) || (!wasReturned && this.absentRecords.has(record))) return false;

    return this.rules.holds ? this.rules.holds(record, wasReturned) : wasReturned;
  }

  private get isStale(): boolean {
    const { lastLoad, owner } = this;
    const { freshForMs = FRESH_FOR_MS, changesWith = [] } = this.rules;
    if (!lastLoad) return false;

    const { cache, catalog } = owner.use(Holdings);
    const wasSaved = (type: string) => cache.wasSavedSince(catalog.schemaOrStandIn(type), lastLoad.moment);
    const age = owner.use(Clock).now().getTime() - lastLoad.at.getTime();

    return age > freshForMs || [this.type, ...changesWith].some(wasSaved);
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

    // Read the time before the load. Changes that are made during the load then count as later, and the next load gets them.
    const thisLoad = {
      at: this.owner.use(Clock).now(),
      moment: this.owner.use(Holdings).cache.history.moment,
    };
    const sinceFilter = typeof refreshes === 'object' ? refreshes.sinceFilter : undefined;

    yield* this.incremental.load('', (changes) => this.fetchRecords(query, sinceFilter, changes), {
      force: !sinceFilter,
    });
    this.lastLoad = thisLoad;
  }

  private *fetchRecords(
    query: QueryAllQuery<RecordOf<Name>>,
    sinceFilter: string | undefined,
    { 'updated-at-min': since }: Changes,
  ): Flow {
    const onPageLoad = (page: readonly RecordOf<Name>[]) => {
      if (!this.lastLoad) this.returnedRecords = new Set([...this.returnedRecords, ...page]);
    };
    const filter = { ...query.filter, ...(sinceFilter && since && { [sinceFilter]: since }) };
    const expected = this.records;
    const records = yield* this.owner.use(QueryAll).perform(this.type, { ...query, filter, onPageLoad });

    this.returnedRecords = new Set(since ? [...this.returnedRecords, ...records] : records);
    if (since || query.loadSinglePage) return;

    // The server may take a moment to list what was saved here. So such a record stays.
    const savedHere = new Set(this.owner.use(Holdings).cache.history.savedSince(0));
    this.absentRecords = new Set(
      [...this.absentRecords, ...expected].filter(
        (record) =>
          !this.returnedRecords.has(record) &&
          !savedHere.has(record[NODE]) &&
          this.rules.holds?.(record, false),
      ),
    );
  }
}

/** False for new and deleted records. A record stays in the list until the server has confirmed that it is deleted. */
export function isListed(record: BaseModel): boolean {
  return !record.isNew && (!record.isDeleted || record.isSaving);
}

/**
 * Returns a function that gives one shared `RecordList` for each id: `forBranch(id)`. Declare it on a service. A blank id
 * gives an empty list.
 */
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
