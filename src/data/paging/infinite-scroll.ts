import type { ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { PagedLoadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { Task } from '@core/tasks/task';
import { startShown } from '../loading/start-shown';
import type { Query } from '../server/query';
import { DEFAULT_PAGE_LIMIT, PagedList, pagesOf } from './paged-list';

interface Scroll<Item> {
  query: Query;
  list: PagedList<Item>;
}

/** The pager of a list that is part of a view, where a route would use `pagedModelTask`. */
export class InfiniteScroll<Name extends RecordName> implements PagedLoadable<RecordOf<Name>> {
  @tracked private accessor scroll: Scroll<RecordOf<Name>> | undefined;
  @tracked private accessor hasFirstPage = false;

  private readonly pageTask: Task<RecordOf<Name>[]>;

  constructor(
    private readonly owner: Owner,
    private readonly type: Name,
  ) {
    this.pageTask = new Task(owner, { policy: 'enqueue' }, () => this.loadPage());
  }

  get value(): readonly RecordOf<Name>[] | undefined {
    return this.hasFirstPage ? this.scroll?.list.records : undefined;
  }

  get isLoading(): boolean {
    return this.pageTask.isRunning && !this.hasFirstPage;
  }

  get isLoadingMore(): boolean {
    return this.pageTask.isRunning && this.hasFirstPage;
  }

  get errors(): readonly ErrorObject[] {
    return this.pageTask.serverErrors;
  }

  get hasFetchedAllResults(): boolean {
    return this.hasFirstPage && !this.scroll?.list.mightNextPageContainMoreRecords;
  }

  get hasMore(): boolean {
    return this.hasFirstPage && !this.hasFetchedAllResults && this.errors.length === 0;
  }

  /** Starts over with a query, whose `page.limit` is the page size. A failure shows in `errors`. */
  readonly start = (query: Query = {}): void => {
    this.reset(query);
    this.retry();
  };

  readonly loadMore = (): void => {
    if (this.hasMore) this.retry();
  };

  readonly retry = (): void => {
    if (this.pageTask.isIdle) startShown(this.owner, this.pageTask);
  };

  /** Like `start`, for a task that goes on with the page's records. */
  loadFirstPage(query: Query = {}): Run<RecordOf<Name>[]> {
    this.reset(query);
    return this.loadNextPage();
  }

  loadNextPage(): Run<RecordOf<Name>[]> {
    return this.pageTask.perform();
  }

  /** Call it when a listed record no longer matches the query. */
  allowForDeparture(): void {
    this.scroll?.list.allowForDepartures(1);
  }

  private reset(query: Query): void {
    this.pageTask.reset();
    this.hasFirstPage = false;
    this.scroll = { query, list: new PagedList(pagesOf(this.owner, this.type)) };
  }

  private *loadPage(): Flow<RecordOf<Name>[]> {
    const { scroll } = this;
    if (!scroll || this.hasFetchedAllResults) return [];

    const page = yield* scroll.list.loadPage(scroll.query, scroll.query.page?.limit ?? DEFAULT_PAGE_LIMIT);
    this.hasFirstPage = true;
    return page;
  }
}
