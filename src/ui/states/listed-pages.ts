import type { PagedLoadable } from '@core/tasks/loadable';
import type { Task } from '@core/tasks/task';
import { useTask } from '@core/views/use-task';
import { loadAllPages } from '@data/paging/load-all-pages';
import { createContext } from 'react';

/** The list whose rows a table shows, if it loads in pages. The export and the total must know whether all have loaded. */
export const ListedPages = createContext<PagedLoadable<unknown> | undefined>(undefined);

/** Whether the figures around a table are still those of earlier filters. An export must wait for the new ones. */
export const IsOutdated = createContext(false);

export function isWhole({ hasMore, errors }: PagedLoadable<unknown>): boolean {
  return !hasMore && errors.length === 0;
}

/**
 * Returns a task that loads the remaining pages of a list. Start it when the user asks for something that may be on any of them,
 * such as the first row of another order. Without pages, it does nothing.
 */
export function useAllPages(pages: PagedLoadable<unknown> | undefined): Task {
  return useTask({ policy: 'drop' }, function* () {
    if (pages) yield* loadAllPages(pages);
  });
}
