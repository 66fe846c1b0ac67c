import type { PagedLoadable } from '@core/tasks/loadable';
import { createContext } from 'react';

/** The paged list whose items a table shows, so that its export and its total know whether those are all. */
export const ListedPages = createContext<PagedLoadable<unknown> | undefined>(undefined);

export function isWhole({ hasMore, errors }: PagedLoadable<unknown>): boolean {
  return !hasMore && errors.length === 0;
}
