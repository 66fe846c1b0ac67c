import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { Departures } from '../loading/departures';
import { waitWhileBusy } from '../loading/patiently';
import type { Query } from '../server/query';
import { Store } from '../store/store';
import { collectPages, overlapOf } from './collect-pages';

export const DEFAULT_PAGE_LIMIT = 15;
const RETRY_PAGE_LIMIT = 5;

type Page<Name extends RecordName> = readonly RecordOf<Name>[];

export interface PageHooks<Name extends RecordName> {
  /** Returns the records of a page that the list should show. Paging still counts all of them. */
  filterPage?: (page: Page<Name>) => Flow<Page<Name>>;
  /** Runs before a page's records are shown. `hasMore` is false for the last page. */
  afterLoadPage?: (page: Page<Name>, hasMore: boolean) => Flow<unknown>;
}

/** The records of one query that have loaded so far. The tasks that use this list decide when to load more. */
export class PagedList<Name extends RecordName> {
  @tracked accessor records: readonly RecordOf<Name>[] = [];
  @tracked accessor mightNextPageContainMoreRecords = false;
  currentOffset = 0;
  private rows: readonly RecordOf<Name>[] = [];

  constructor(
    private readonly owner: Owner,
    private readonly type: Name,
    private readonly hooks: PageHooks<Name> = {},
  ) {}

  /** Adds the next page. If the server is busy, asks once more, for fewer rows. */
  *loadPage(query: Query, limit: number): Flow {
    try {
      yield* this.append(query, limit);
    } catch (failure) {
      yield* waitWhileBusy(failure);

      try {
        yield* this.append(query, RETRY_PAGE_LIMIT);
      } catch {
        throw failure;
      }
    }
  }

  private *append(query: Query, limit: number, held = this.rows): Flow {
    const { owner, type, hooks } = this;
    const isFirst = held.length === 0;
    const offset = isFirst ? 0 : this.currentOffset - overlapOf(limit);

    const settle = owner.use(Departures).follow(type, { ...query, page: undefined });
    const page = yield* collectPages(
      limit,
      (part) => owner.use(Store).query(type, { ...query, page: part }),
      {
        offset,
        maxRows: limit,
        // No retries here, because `loadPage` repeats the request itself, with fewer rows.
        maxRetries: 0,
      },
    );
    const isJoined = isFirst || offset === this.currentOffset || held.includes(page[0] as RecordOf<Name>);
    if (!isJoined) return yield* this.append(query, this.currentOffset + limit, []);

    const hasMore = page.hasNextPage && !this.isRepeating(page);
    const rows = [...held, ...page];
    yield* settle(rows, { isCut: hasMore });
    const additions = hooks.filterPage ? yield* hooks.filterPage(page) : page;
    if (hooks.afterLoadPage) yield* hooks.afterLoadPage(additions, hasMore);

    // Rows that no longer match the query stay, because the user may be working on one of them.
    const showing = this.records.filter((row) => !row.isDestroyed);
    this.records = [...new Set([...showing, ...additions])];
    this.rows = rows;
    this.currentOffset = offset + page.length;
    this.mightNextPageContainMoreRecords = hasMore;
  }

  /**
   * Whether the server ignores paging, and would send the same rows forever. The same page must come three times. Twice proves
   * nothing, because new rows at the top may have moved the old ones onto the next page.
   */
  private isRepeating(page: readonly RecordOf<Name>[]): boolean {
    const isPageBefore = (pages: number) =>
      page.every((row, at) => row === this.rows.at(at - pages * page.length));

    return isPageBefore(1) && isPageBefore(2);
  }
}
