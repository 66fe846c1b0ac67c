import { FlowRun } from '@core/tasks/flow-run';
import type { Flow, Work } from '@core/tasks/run';
import { patiently } from '../loading/patiently';
import { mayHaveMore, type Page, pageOf, SMALLEST_PAGE_CAP } from './page';

/** How many rows each page repeats from the page before. Pages of fewer than four rows repeat none, to save requests. */
export const overlapOf = (limit: number): number => (limit < 4 ? 0 : 1);

export interface CollectOptions<Item> {
  /** The first rows, if they were loaded before. */
  first?: readonly Item[];
  offset?: number;
  /** Load no more rows than this. If the list has exactly so many, this saves the request for an empty page after the last one. */
  maxRows?: number;
  /** About how many rows there are. Their pages are requested at once, but the load goes on if there are more. */
  expectedCount?: number;
  /** The size of the first page, if it should be smaller. Its rows then show earlier. */
  firstLimit?: number;
  onPage?: (page: Item[]) => void;
  mostAtOnce?: number;
  /** How many times to repeat a request while the server is busy. */
  maxRetries?: number;
}

type AskForPage<Item> = (page: { limit: number; offset: number }) => Work<Page<Item>>;

/**
 * Loads all pages of a query, and returns each item once. If colleagues add or delete rows meanwhile, other rows move from one
 * page to another. So each page must begin with a row that is there already. If it does not, this goes back half a page.
 */
export function* collectPages<Item>(
  limit: number,
  ask: AskForPage<Item>,
  { first = [], maxRows = Infinity, onPage, ...options }: CollectOptions<Item> = {},
): Flow<Item[] & { readonly hasNextPage: boolean }> {
  const overlap = maxRows < Infinity ? 0 : overlapOf(limit);
  const requests = new PageRequests(ask, { ...options, limit, maxRows, overlap }, first.length);
  const items = new Set(first);
  // Without this, a server whose rows have no fixed order would make the load go back forever.
  let stepsBackLeft = 5;

  try {
    for (;;) {
      const { from, page, isLast } = yield* requests.next();

      const isJoined = from === 0 || overlap === 0 || items.has(page[0] as Item);
      if (!isJoined && stepsBackLeft > 0) {
        stepsBackLeft -= 1;
        requests.goOnAfter(from - Math.floor(limit / 2));
        continue;
      }

      for (const item of page) items.add(item);
      onPage?.([...page]);

      // If the server ignores paging, all rows come again and again. New rows at the top have the same effect, but only once, and only
      // on a short list.
      const count = from + page.length;
      const isAllAgain = from >= SMALLEST_PAGE_CAP && page.length === items.size;
      const hasNextPage = !isLast && !isAllAgain && count <= 2 * items.size;
      if (!hasNextPage || count >= maxRows) return pageOf([...items], hasNextPage);
    }
  } finally {
    requests.cancel();
  }
}

interface ReceivedPage<Item> {
  /** How many rows of the list come before this page. */
  from: number;
  /** How many rows were requested. */
  size: number;
  page: Page<Item>;
  isLast: boolean;
}

/** Requests pages, several at once if the list is long, and returns them in order. */
class PageRequests<Item> {
  private readonly runs: FlowRun<ReceivedPage<Item>>[] = [];
  private fullPages = 0;

  constructor(
    private readonly ask: AskForPage<Item>,
    /** `limit` and `mostAtOnce` get smaller if the server cannot take as much. */
    private readonly plan: CollectOptions<Item> & { limit: number; maxRows: number; overlap: number },
    private rowsRequested: number,
  ) {}

  *next(): Flow<ReceivedPage<Item>> {
    while (this.isTimeForAnother()) this.runs.push(this.begin());
    const received = yield* this.runs.shift() ?? this.begin();
    const { from, size, page, isLast } = received;

    if (page.length === size) this.fullPages += 1;
    else if (!isLast) {
      // The server sends fewer rows at a time than requested. So go on after them, with smaller pages.
      this.plan.limit = Math.min(this.plan.limit, Math.max(page.length, SMALLEST_PAGE_CAP));
      this.goOnAfter(from + page.length);
    }
    return received;
  }

  /** Drops the requests that are on their way, and goes on after this many rows. */
  goOnAfter(rowCount: number): void {
    this.cancel();
    this.rowsRequested = rowCount;
  }

  cancel(): void {
    for (const run of this.runs.splice(0)) {
      run.cancel();
      run.markAsHandled();
    }
  }

  /**
   * Most lists have one page. So this begins with one, or with those that are expected, and then requests two more. After three
   * full pages, the list is long, and several requests are always on their way.
   */
  private isTimeForAnother(): boolean {
    const { limit, maxRows, overlap, expectedCount = maxRows, mostAtOnce = 4 } = this.plan;
    const expectedPages = expectedCount < Infinity ? Math.ceil(expectedCount / (limit - overlap)) : 1;
    const lastPage = [expectedPages, 3].find((pages) => pages > this.fullPages) ?? Infinity;

    return this.rowsRequested < maxRows && this.runs.length < Math.min(lastPage - this.fullPages, mostAtOnce);
  }

  private begin(): FlowRun<ReceivedPage<Item>> {
    const { limit, firstLimit = limit, maxRows, overlap } = this.plan;
    const from = Math.max(this.rowsRequested - overlap, 0);
    const size = Math.min(this.rowsRequested === 0 ? firstLimit : limit, maxRows - from);
    this.rowsRequested = from + size;

    const run = new FlowRun(() => this.load(from, size));
    run.begin();
    return run;
  }

  /** Loads one page. While the server is busy, this asks again, for fewer rows. */
  private *load(from: number, size: number): Flow<ReceivedPage<Item>> {
    const { overlap, offset = 0, maxRetries } = this.plan;
    let limit = size;

    const page = yield* patiently(
      () => this.ask({ limit, offset: offset + from }),
      (wants) => {
        if (wants === 'fewerRequests') this.plan.mostAtOnce = 1;
        // One row alone would be no progress, because it is there already.
        else if (limit > 2) limit = Math.ceil(limit / 2);
      },
      maxRetries,
    );
    // A page that only repeats a row is the last, even if the server names a next one.
    return { from, size, page, isLast: page.length <= overlap || !mayHaveMore(page, limit) };
  }
}
