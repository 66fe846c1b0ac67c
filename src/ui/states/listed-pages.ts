import type { PagedLoadable } from '@core/tasks/loadable';
import { createContext } from 'react';

/** The list whose rows a table shows, if it loads in pages. The export and the total must know whether all have loaded. */
export const ListedPages = createContext<PagedLoadable<unknown> | undefined>(undefined);

export function isWhole({ hasMore, errors }: PagedLoadable<unknown>): boolean {
  return !hasMore && errors.length === 0;
}
