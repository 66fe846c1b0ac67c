import { FlowRun } from '@core/tasks/flow-run';
import type { Flow, Work } from '@core/tasks/run';
import { range } from '@lib/lists/range';
import { patiently } from '../loading/patiently';
import { mayHaveMore, type Page, pageOf, SMALLEST_PAGE_CAP } from './page';

/**
 * How many rows each page repeats from the page before. If a page does not begin with that row, rows were deleted meanwhile, and
 * others have moved into a page that is loaded already. Pages of fewer than four rows repeat none, to save requests.
 */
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

/**
 * Loads all pages of a query, and returns each item once. After a full first page it asks for two pages at once, and then for
 * four, unless the server is busy. If it knows how many rows to expect, it begins with up to four.
 */
export function* collectPages<Item>(
  limit: number,
  ask: (page: { limit: number; offset: number }) => Work<Page<Item>>,
  {
    first = [],
    offset = 0,
    maxRows = Infinity,
    expectedCount = maxRows,
    firstLimit = limit,
    onPage,
    mostAtOnce = 4,
    maxRetries,
  }: CollectOptions<Item> = {},
): Flow<Item[] & { readonly hasNextPage: boolean }> {
  // A row that is added during the load moves another row onto the next page. A set keeps that row only once.
  const items = new Set(first);
  let [count, nextSize, maxAtOnce] = [first.length, firstLimit, mostAtOnce];
  let pagesAtOnce = expectedCount < Infinity ? Math.min(Math.ceil(expectedCount / limit) || 1, maxAtOnce) : 1;

  while (count < maxRows) {
    const size = nextSize;
    const overlap = maxRows < Infinity ? 0 : overlapOf(size);
    const [start, step] = [Math.max(count - overlap, 0), size - overlap];
    const begin = (from: number) => {
      let asked = size;
      const run = new FlowRun(function* () {
        const page = yield* patiently(
          () => ask({ limit: asked, offset: offset + from }),
          (wants) => {
            if (wants === 'fewerRequests') maxAtOnce = 1;
            // Ask for at least one row more than the overlap. Otherwise the page would have no new
            // rows, and look like the last one.
            else nextSize = asked = Math.max(Math.ceil(asked / 2), overlap + 1);
          },
          maxRetries,
        );
        return { page, isLast: !mayHaveMore(page, asked) };
      });
      run.begin();
      return run;
    };
    const places = range(0, Math.min(pagesAtOnce, Math.ceil((maxRows - start) / size)) - 1);
    const runs = places.map((place) => begin(start + place * step));

    try {
      for (const [place, run] of runs.entries()) {
        const from = start + place * step;
        const { page, isLast } = yield* run;
        const isJoined = from === 0 || overlap === 0 || page.slice(0, 1).some((item) => items.has(item));
        const passedOver = isJoined ? [] : (yield* begin(Math.max(from - size, 0))).page;
        const countBefore = items.size;
        for (const item of [...passedOver, ...page]) items.add(item);
        count = from + page.length;
        onPage?.([...passedOver, ...page]);

        // If the server ignores paging, it sends the same rows forever.
        const hasNextPage = !isLast && items.size > countBefore;
        if (!hasNextPage || count >= maxRows) return pageOf([...items], hasNextPage);

        // The server sends fewer rows at a time than this load asks for. So go on from here with smaller pages. The pages that are on
        // their way would lack rows too.
        if (page.length < size) {
          nextSize = Math.min(nextSize, Math.max(page.length, SMALLEST_PAGE_CAP));
          break;
        }

        // Request the next page of a long list before this one is shown, unless the last page was requested already.
        const end = start < expectedCount ? Math.min(expectedCount, maxRows) : maxRows;
        const isEndInSight =
          start + runs.length * step + overlap >= end || runs.some(({ value }) => value?.isLast);
        if (size === limit && pagesAtOnce === maxAtOnce && !isEndInSight)
          runs.push(begin(start + runs.length * step));
      }
    } finally {
      for (const run of runs) {
        run.cancel();
        run.markAsHandled();
      }
    }

    const areFull = count === start + runs.length * step + overlap;
    // Almost all expected rows are there, so probably no further page follows. Request only one.
    const isNearlyAll = count <= expectedCount && expectedCount - count < size;
    pagesAtOnce = areFull && !isNearlyAll ? Math.min(pagesAtOnce * 2, maxAtOnce) : 1;
    nextSize = Math.min(areFull && start === 0 ? limit : nextSize, maxRows - count);
  }
  return pageOf([...items], false);
}
