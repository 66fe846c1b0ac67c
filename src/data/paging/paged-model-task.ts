import type { ErrorObject } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { PagedLoadable } from '@core/tasks/loadable';
import { type Flow, isPolling, type Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { Task } from '@core/tasks/task';
import { waitUntil } from '@core/tasks/waits';
import { BackTransition } from '../loading/back-transition';
import { ModelTask } from '../loading/model-task';
import { startShown } from '../loading/start-shown';
import type { Query } from '../server/query';
import { Store } from '../store/store';
import { DEFAULT_PAGE_LIMIT, type PageHooks, PagedList } from './paged-list';

/** The page size for users who have scrolled past this many rows. */
const LARGE_PAGE_LIMIT = 50;

/** Returns the query for each page. A generator can wait first, for example for the record of a parent route. */
type QuerySource = () => Query | Flow<Query>;

interface Options<Name extends RecordName> extends PageHooks<Name> {
  /** Without this, pages get larger when the user has scrolled far. */
  keepsPageSize?: boolean;
}

/** Loads the list of a route: the first page when the user enters, and further pages when they scroll. */
export class PagedModelTask<Name extends RecordName> implements PagedLoadable<RecordOf<Name>> {
  protected readonly firstPage: ModelTask<PagedList<Name>>;
  private readonly nextPage: Task<void, [PagedList<Name>]>;
  private readonly catchUp: Task;
  private offsetReached = 0;

  /** How many rows to load at once when the user returns, so that their scroll position still exists. */
  private restoredLength = 0;

  constructor(
    private readonly owner: Owner,
    private readonly type: Name,
    private readonly querySource: QuerySource,
    private readonly options: Options<Name> = {},
  ) {
    this.firstPage = new ModelTask(owner, () => this.fetchFirstPage(new PagedList(owner, type, options)));
    this.nextPage = new Task(owner, { policy: 'restartable' }, (list) => this.loadPage(list));
    this.catchUp = new Task(owner, { policy: 'restartable' }, () => this.reloadOnceCreated());
  }

  get value(): readonly RecordOf<Name>[] | undefined {
    return this.firstPage.value?.records;
  }

  get records(): readonly RecordOf<Name>[] {
    return this.value ?? [];
  }

  get isLoading(): boolean {
    return this.firstPage.isLoading;
  }

  get isRunning(): boolean {
    return this.firstPage.isRunning || this.nextPage.isRunning;
  }

  get isLoaded(): boolean {
    return this.firstPage.isLoaded;
  }

  /** Why the last page failed. The rows from before stay in `value`. */
  get errors(): readonly ErrorObject[] {
    return this.isLoaded ? this.nextPage.serverErrors : this.firstPage.errors;
  }

  /** Also false after a failure. Otherwise, the end of the list would request the same page again and again. */
  get hasMore(): boolean {
    return (
      this.isLoaded &&
      this.errors.length === 0 &&
      this.firstPage.value?.mightNextPageContainMoreRecords === true
    );
  }

  get isLoadingMore(): boolean {
    return this.nextPage.isRunning;
  }

  /** For `useRefreshWhileShown`. */
  get hasStandingFailure(): boolean {
    return this.firstPage.hasStandingFailure;
  }

  get isReloading(): boolean {
    return this.firstPage.isRunning && this.value !== undefined;
  }

  start(): void {
    const isBack = !this.options.keepsPageSize && this.owner.use(BackTransition).hasBackTransition;
    this.restoredLength = isBack ? this.offsetReached : 0;
    this.nextPage.reset();
    this.firstPage.start();
  }

  /** Call this before you change a refreshing parameter, if the list has the new rows already. */
  skipNextStart(): void {
    this.firstPage.skipNextStart();
  }

  /** Loads the same rows again, while the old ones show. A poll does not disturb a user who is loading more. */
  readonly reload = (): void => {
    if (isPolling() && this.isRunning) return;

    this.restoredLength = this.firstPage.value?.currentOffset ?? 0;
    this.nextPage.reset();
    this.firstPage.reload();
  };

  readonly loadMore = (): void => {
    if (this.hasMore && !this.isLoadingMore) this.startNextPage();
  };

  readonly retry = (): void => {
    if (this.isLoaded && this.errors.length > 0) this.startNextPage();
    else this.reload();
  };

  cancelAll(): void {
    this.catchUp.cancelAll();
    this.nextPage.cancelAll();
    this.firstPage.cancelAll();
  }

  /** Returns the rows when the first page has loaded. */
  wait(): Run<readonly RecordOf<Name>[]> {
    return spawn(this, function* () {
      return (yield* this.firstPage.wait()).records;
    });
  }

  private startNextPage(): void {
    const list = this.firstPage.value;
    if (list) startShown(this.owner, this.nextPage, list);
  }

  /** If the user has left a form during a slow save, its new record is not in this response. So this loads the list once more. */
  private *reloadOnceCreated(): Flow {
    const creating = this.owner.use(Store).beingCreated(this.type);
    if (creating.length === 0) return;

    yield* waitUntil(() => !this.isRunning && creating.every(({ isSaving }) => !isSaving));
    if (creating.some(({ isNew }) => !isNew)) this.reload();
  }

  private *fetchFirstPage(list: PagedList<Name>): Flow<PagedList<Name>> {
    this.catchUp.start();
    yield* this.loadPage(list, this.restoredLength);
    return list;
  }

  private *loadPage(list: PagedList<Name>, minimumLimit = 0): Flow {
    const source = this.querySource();
    const query = isFlow(source) ? yield* source : source;
    const isLarge = !this.options.keepsPageSize && list.records.length > LARGE_PAGE_LIMIT;
    const limit = isLarge ? LARGE_PAGE_LIMIT : (query.page?.limit ?? DEFAULT_PAGE_LIMIT);

    yield* list.loadPage(query, Math.max(limit, minimumLimit));
    this.offsetReached = list.currentOffset;
  }
}

/** `override modelTask = pagedModelTask(this, 'job-site', () => ({ sort: 'name', filter: { q: this.screen.q } }))` */
export function pagedModelTask<O extends Owner, Name extends RecordName>(
  owner: O,
  type: Name,
  query: (this: O) => Query | Flow<Query> = () => ({}),
  options?: Options<Name>,
): PagedModelTask<Name> {
  return new PagedModelTask(owner, type, () => query.call(owner), options);
}

function isFlow(source: Query | Flow<Query>): source is Flow<Query> {
  return Symbol.iterator in source;
}
