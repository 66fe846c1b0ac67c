import { Service } from '@core/services/service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { type CollectOptions, collectPages } from '../paging/collect-pages';
import type { Query } from '../server/query';
import { Store } from '../store/store';
import { Departures } from './departures';
import { dividedByIds, idsAskedFor, withShortNotId } from './long-filters';

const MAX_CONCURRENT_LOADS = 4;
const DEFAULT_PAGE_LIMIT = 100;

export interface QueryAllQuery<Item>
  extends Query, Pick<CollectOptions<Item>, 'expectedCount' | 'firstLimit'> {
  /** Called with each page's records as they arrive. */
  onPageLoad?: (records: Item[]) => void;
  loadSinglePage?: boolean;
  /**
   * Leaves out the other records. Say it before you write to all that a query finds: a server may pass over a filter that it
   * does not know, and then it sends everybody's. Include the links that you compare: else it may leave out their ids.
   */
  only?: (record: Item) => boolean;
  /** How many pages may come side by side, if not four. */
  maxConcurrency?: number;
}

/**
 * Loads every record of a query, page by page. All loads share one queue, to spare the server. A filter may list any number
 * of ids: beyond what an address holds it takes several requests, and `sort` orders the records of each. What has left
 * the response since the last one to the same query is brought up to date too, or leaves the store (see `Departures`).
 */
export class QueryAll extends Service {
  private readonly queue = task(
    this,
    { policy: 'enqueue', maxConcurrency: MAX_CONCURRENT_LOADS },
    (load: () => Flow<unknown>) => load(),
  );

  /** Cancelled with the task that calls it, whether it runs or still waits its turn. */
  perform<Name extends RecordName>(
    type: Name,
    query: QueryAllQuery<RecordOf<Name>> = {},
  ): Run<RecordOf<Name>[]> {
    return this.queue.perform(() => this.loadAndSettle(type, query)) as Run<RecordOf<Name>[]>;
  }

  performUnlinked<Name extends RecordName>(
    type: Name,
    query?: QueryAllQuery<RecordOf<Name>>,
  ): Run<RecordOf<Name>[]> {
    return unlinked(() => this.perform(type, query));
  }

  /** The records with these ids, loaded anew. Without ids it asks nothing, as a blank filter would bring every record. */
  byIds<Name extends RecordName>(
    type: Name,
    ids: readonly string[],
    query: Query = {},
  ): Run<RecordOf<Name>[]> {
    return spawn(this, function* () {
      if (ids.length === 0) return [];
      return yield* this.perform(type, { ...query, filter: { ...query.filter, id: ids.join(',') } });
    });
  }

  private *loadAndSettle<Name extends RecordName>(
    type: Name,
    query: QueryAllQuery<RecordOf<Name>>,
  ): Flow<RecordOf<Name>[]> {
    const { only = () => true, ...asked } = query;
    const settle = this.use(Departures).follow(type, asked);
    const records = yield* this.loadParts(type, asked);

    const limit = query.page?.limit ?? DEFAULT_PAGE_LIMIT;
    yield* settle(records, { isCut: query.loadSinglePage && records.length >= limit });

    return records.filter(only);
  }

  private *loadParts<Name extends RecordName>(
    type: Name,
    whole: QueryAllQuery<RecordOf<Name>>,
  ): Flow<RecordOf<Name>[]> {
    const { query, excess } = withShortNotId(whole);
    const records = new Set<RecordOf<Name>>();

    for (const part of dividedByIds(query))
      for (const record of yield* this.loadPages(type, part)) if (!excess.has(record.id)) records.add(record);

    return [...records];
  }

  private *loadPages<Name extends RecordName>(
    type: Name,
    {
      onPageLoad,
      loadSinglePage,
      maxConcurrency,
      expectedCount,
      firstLimit,
      ...query
    }: QueryAllQuery<RecordOf<Name>>,
  ): Flow<RecordOf<Name>[]> {
    const { limit = DEFAULT_PAGE_LIMIT, offset } = query.page ?? {};

    return yield* collectPages(limit, (page) => this.use(Store).query(type, { ...query, page }), {
      offset,
      isSinglePage: loadSinglePage,
      total: new Set(idsAskedFor(query)).size || undefined,
      onPage: onPageLoad,
      mostAtOnce: maxConcurrency,
      expectedCount,
      firstLimit,
    });
  }
}
