import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { Departures } from '../loading/departures';
import { waitWhileBusy } from '../loading/patiently';
import type { BaseModel } from '../records/base-model';
import type { Query } from '../server/query';
import { Store } from '../store/store';
import { collectPages } from './collect-pages';
import type { Page } from './page';

export const DEFAULT_PAGE_LIMIT = 15;
const RETRY_PAGE_LIMIT = 5;

export interface PageHooks<Item> {
  /** Returns the records to show of a page. Offsets still count what the server sent. */
  filterPage?: (page: Item[]) => Flow<readonly Item[]>;
  /** Runs before a page's records are shown. */
  afterLoadPage?: (records: readonly Item[]) => Flow<unknown>;
}

interface PageSource<Item> {
  ask: (query: Query) => Run<Page<Item>>;
  /** Told of all rows so far after each page. */
  follow: (query: Query) => (rows: readonly Item[], options: { isCut: boolean }) => Flow;
  isDestroyed: (row: Item) => boolean;
}

export function pagesOf<Name extends RecordName>(owner: Owner, type: Name): PageSource<RecordOf<Name>> {
  return {
    ask: (query) => owner.use(Store).query(type, query),
    follow: (query) => owner.use(Departures).follow(type, query),
    isDestroyed: (record: BaseModel) => record.isDestroyed,
  };
}

/** The records of one query as far as they have been loaded. Its owner's tasks say when to load more. */
export class PagedList<Item> {
  @tracked accessor records: readonly Item[] = [];
  @tracked accessor mightNextPageContainMoreRecords = false;
  currentOffset = 0;
  private rows: readonly Item[] = [];

  constructor(
    private readonly source: PageSource<Item>,
    private readonly hooks: PageHooks<Item> = {},
  ) {}

  /** Adds the next page and returns it as the server sent it. Of a busy server it asks once more, for a few rows. */
  *loadPage(query: Query, limit: number): Flow<Item[]> {
    try {
      return yield* this.append(query, limit);
    } catch (failure) {
      yield* waitWhileBusy(failure);

      try {
        return yield* this.append(query, RETRY_PAGE_LIMIT);
      } catch {
        throw failure;
      }
    }
  }

  private *append(query: Query, limit: number): Flow<Item[]> {
    const { filterPage, afterLoadPage } = this.hooks;
    this.allowForDeletions();

    const settle = this.source.follow({ ...query, page: undefined });
    const page = yield* collectPages(limit, (part) => this.source.ask({ ...query, page: part }), {
      offset: this.currentOffset,
      isSinglePage: true,
      // `loadPage` asks again itself, for a few rows.
      maxRetries: 0,
    });
    const hasMore = page.hasNextPage && !this.isRepeating(page);

    const rows = [...this.rows, ...page];
    yield* settle(rows, { isCut: hasMore });
    const shown = filterPage ? yield* filterPage(page) : page;
    if (afterLoadPage) yield* afterLoadPage(shown);

    // A row that was added meanwhile pushes one that is held already onto this page.
    this.records = [...new Set([...this.records, ...shown])];
    this.rows = rows;
    this.currentOffset += page.length;
    this.mightNextPageContainMoreRecords = hasMore;

    return page;
  }

  /** So many of the rows have left the query's list. On the server, those behind them have moved up. */
  allowForDepartures(count: number): void {
    this.currentOffset = Math.max(this.currentOffset - count, 0);
  }

  private allowForDeletions(): void {
    const left = this.rows.filter((row) => !this.source.isDestroyed(row));

    this.allowForDepartures(this.rows.length - left.length);
    this.rows = left;
  }

  /**
   * Rows that come a second time may have been pushed onto this page by as many new ones. If they come a third time,
   * their address knows no paging and would send them for ever.
   */
  private isRepeating(page: readonly Item[]): boolean {
    const isPageBefore = (pages: number) =>
      page.every((row, at) => row === this.rows.at(at - pages * page.length));

    return isPageBefore(1) && isPageBefore(2);
  }
}
