import type { Flow, Work } from '@core/tasks/run';
import { patiently } from '../loading/patiently';
import { mayHaveMore, type Page, pageOf } from './page';

export interface CollectOptions<Item> {
  /** What is held already of the list's beginning. */
  first?: readonly Item[];
  /** How many rows of the query to pass over. */
  offset?: number;
  /** Ends with `limit` rows, which take several requests of a server that sends fewer at a time. */
  isSinglePage?: boolean;
  /** Whether all that was wanted has come. A full last page would otherwise cost a request for an empty one. */
  isWhole?: () => boolean;
  /** How often a busy server is asked again, if not a few times. */
  maxRetries?: number;
}

/**
 * The one loop over the pages of a query: asks for one after another until the last, and returns each item once.
 * For a single page, `hasNextPage` says whether others may follow.
 */
export function* collectPages<Item>(
  limit: number,
  ask: (page: { limit: number; offset: number }) => Work<Page<Item>>,
  {
    first = [],
    offset = 0,
    isSinglePage = false,
    isWhole = () => false,
    maxRetries,
  }: CollectOptions<Item> = {},
): Flow<Item[] & { readonly hasNextPage: boolean }> {
  // A set, because a row that is added meanwhile pushes another onto the next page.
  const items = new Set(first);
  const most = isSinglePage ? limit : Infinity;
  let rows = limit;

  for (let count = first.length; ;) {
    const countBefore = items.size;
    const page = yield* patiently(
      () => ask({ limit: rows, offset: offset + count }),
      () => (rows = Math.ceil(rows / 2)),
      maxRetries,
    );
    for (const item of page) items.add(item);
    count += page.length;

    // An address that knows no paging sends the same rows for ever.
    const hasNextPage = mayHaveMore(page, rows) && items.size > countBefore && !isWhole();
    if (!hasNextPage || count >= most) return pageOf([...items], hasNextPage);

    rows = Math.min(rows, most - count);
  }
}
