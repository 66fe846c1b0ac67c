import type { PagedLoadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';

/** Loads the pages that are still to come. False when one fails, so that a part never passes for the whole. */
export function* loadAllPages(pages: PagedLoadable<unknown>): Flow<boolean> {
  const idle = () => waitUntil(() => !pages.isLoading && !pages.isLoadingMore && !pages.isReloading);

  if (pages.errors.length > 0) pages.retry();
  yield* idle();

  while (pages.hasMore) {
    pages.loadMore();
    // The view that owns them has gone, so there will be no more.
    if (!pages.isLoadingMore) return false;
    yield* idle();
  }
  return pages.errors.length === 0;
}
