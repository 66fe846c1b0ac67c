import type { PagedLoadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';

/** Loads the remaining pages. Returns false if one fails, so that the caller does not treat a part as the whole list. */
export function* loadAllPages(pages: PagedLoadable<unknown>): Flow<boolean> {
  const idle = () => waitUntil(() => !pages.isLoading && !pages.isLoadingMore && !pages.isReloading);

  if (pages.errors.length > 0) pages.retry();
  yield* idle();

  while (pages.hasMore) {
    pages.loadMore();
    // The view that shows the list was closed, so no more pages will come.
    if (!pages.isLoadingMore) return false;
    yield* idle();
  }
  return pages.errors.length === 0;
}
