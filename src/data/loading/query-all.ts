import { Service } from '@core/services/service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise, resolved } from '@core/tasks/waits';
import { withFieldSets } from '../codec/field-sets';
import { type CollectOptions, collectPages } from '../paging/collect-pages';
import { type Query, queryString } from '../server/query';
import { Holdings } from '../store/holdings';
import { Store } from '../store/store';
import { Departures } from './departures';
import { dividedByIds, requestedIds, withShortNotId } from './long-filters';
import { pageInTime, type PageTimeLimits } from './page-in-time';

const MAX_CONCURRENT_LOADS = 4;
const DEFAULT_PAGE_LIMIT = 100;

export interface QueryAllQuery<Item>
  extends Query, PageTimeLimits, Pick<CollectOptions<Item>, 'expectedCount' | 'firstLimit'> {
  /** `maxOffset` is the offset of the last page to load. */
  page?: Query['page'] & { maxOffset?: number };
  onPageLoad?: (records: Item[]) => void;
  loadSinglePage?: boolean;
  /**
   * Lists of ids for the filter: `{ job: jobIds }` finds the shifts of these jobs. If a list is empty, this finds nothing and sends no
   * request. An empty list in `filter` would be blank, and a blank filter returns the shifts of all jobs.
   */
  ids?: Readonly<Record<string, readonly string[]>>;
  /**
   * Keeps only the records that pass this test. Always give it before you change or delete everything that a query returns:
   * a server may ignore a filter that it does not know, and return other people's records too. `include` the relationships
   * that the test reads. Without that, the server may not send their ids.
   */
  only?: (record: Item) => boolean;
  /** How many pages to request at the same time. The default is four. */
  maxConcurrency?: number;
  /** How many times to request a page again while the server is busy. */
  maxRetryCount?: number;
}

/**
 * Loads every record of a query, page by page. At most four such loads run at once, and the others wait in a queue.
 *
 * - A filter may list any number of ids. If they do not fit in one address, they take several requests. `sort` then orders
 *   the records of each request, but not the whole list.
 * - If the same query returned a record earlier and now lacks it, that record is updated or removed (see `Departures`).
 */
export class QueryAll extends Service {
  private readonly queue = task(
    this,
    { policy: 'enqueue', maxConcurrency: MAX_CONCURRENT_LOADS },
    (load: () => Flow<unknown>) => load(),
  );

  /** Cancelling the caller cancels the load, also while it waits in the queue. */
  perform<Name extends RecordName>(
    type: Name,
    { ids = {}, ...query }: QueryAllQuery<RecordOf<Name>> = {},
  ): Run<RecordOf<Name>[]> {
    const idFilter = Object.fromEntries(Object.entries(ids).map(([key, list]) => [key, list.join(',')]));
    if (Object.values(idFilter).includes('')) return resolved([]);

    const filter = { ...query.filter, ...idFilter };
    return this.queue.perform(() => this.loadAndSettle(type, { ...query, filter })) as Run<RecordOf<Name>[]>;
  }

  /** Like `perform`, but the load continues if the caller is cancelled. */
  performUnlinked<Name extends RecordName>(
    type: Name,
    query?: QueryAllQuery<RecordOf<Name>>,
  ): Run<RecordOf<Name>[]> {
    return unlinked(() => this.perform(type, query));
  }

  /** Loads the records with these ids. An empty list sends no request. */
  byIds<Name extends RecordName>(
    type: Name,
    ids: readonly string[],
    query: Query = {},
  ): Run<RecordOf<Name>[]> {
    return this.perform(type, { ...query, ids: { id: ids } });
  }

  private *loadAndSettle<Name extends RecordName>(
    type: Name,
    query: QueryAllQuery<RecordOf<Name>>,
  ): Flow<RecordOf<Name>[]> {
    const { only = () => true, ...sentQuery } = query;
    const settle = this.use(Departures).follow(type, sentQuery);
    const records = yield* this.loadParts(type, sentQuery);

    const { limit = DEFAULT_PAGE_LIMIT, maxOffset = query.loadSinglePage ? 0 : Infinity } = query.page ?? {};
    yield* settle(records, { isCut: records.length >= maxOffset + limit });

    return records.filter(only);
  }

  private *loadParts<Name extends RecordName>(
    type: Name,
    fullQuery: QueryAllQuery<RecordOf<Name>>,
  ): Flow<RecordOf<Name>[]> {
    const fieldsLength = yield* this.fieldsLength(type, fullQuery);
    const { query, excess } = withShortNotId(fullQuery, fieldsLength);
    const records = new Set<RecordOf<Name>>();

    for (const part of dividedByIds(query, fieldsLength))
      for (const record of yield* this.loadPages(type, part)) if (!excess.has(record.id)) records.add(record);

    return [...records];
  }

  /** Each request for light copies also lists their fields. These lists can fill half of the address. */
  private *fieldsLength(type: RecordName, query: Query): Flow<number> {
    const { catalog } = this.use(Holdings);
    if (!catalog.has(type)) yield* fromPromise(() => this.use(Holdings).knows(type), this);
    if (!catalog.has(type)) return 0;

    return queryString({ fields: withFieldSets(query, catalog.schema(type), catalog).fields }).length;
  }

  private *loadPages<Name extends RecordName>(
    type: Name,
    {
      onPageLoad,
      loadSinglePage,
      maxConcurrency,
      expectedCount,
      firstLimit,
      maxRetryCount,
      maxPageSeconds,
      timeOutMessage,
      onTimeoutJitter,
      ...query
    }: QueryAllQuery<RecordOf<Name>>,
  ): Flow<RecordOf<Name>[]> {
    const { limit = DEFAULT_PAGE_LIMIT, offset = 0, maxOffset = Infinity } = query.page ?? {};
    const total = Math.min(new Set(requestedIds(query)).size || Infinity, maxOffset + limit - offset);
    const ask = (page: Query['page']) =>
      pageInTime(this, this.use(Store).query(type, { ...query, page }), {
        maxPageSeconds,
        timeOutMessage,
        onTimeoutJitter,
      });

    return yield* collectPages(limit, ask, {
      offset,
      maxRows: loadSinglePage ? limit : total,
      maxRetries: maxRetryCount,
      onPage: onPageLoad,
      mostAtOnce: maxConcurrency,
      expectedCount,
      firstLimit,
    });
  }
}
