import type { Loadable, PagedLoadable } from '@core/tasks/loadable';
import { observer } from 'mobx-react-lite';
import { type ReactNode, use } from 'react';
import { CARD_SURFACE, useIsInset } from '../cards/card-surface';
import { ServerErrors } from '../errors/server-errors';
import { LoadingRows } from '../loading/loading-rows';
import { cn } from '../theme/cn';
import { EmptyState, type EmptyStateProps } from './empty-state';
import { FailedState } from './failed-state';
import { IsOutdated, ListedPages } from './listed-pages';
import { LoadMore } from './load-more';
import { useReloadOnReconnect } from './use-reload-on-reconnect';

export interface LoadedItemsProps<Item> {
  from: Loadable<readonly Item[] | null | undefined> | PagedLoadable<Item>;
  /**
   * The items to show after the load, if they are filtered, sorted or read from the store. Otherwise the loaded ones are shown.
   */
  items?: readonly Item[];
  /** Shows `items` even before the list has loaded, because an earlier visit may have left some in the store. */
  showsHeld?: boolean;
  empty: EmptyStateProps;
  /** How many further pages load by scrolling. After that, the user must press a button. */
  autoLoadLimit?: number;
  isInset?: boolean;
  children: (items: readonly Item[]) => ReactNode;
}

/** Shows a list in all its states, and lets you draw its items as a table, as cards or in groups. For rows, use `LoadedList`. */
export const LoadedItems = observer(function LoadedItems<Item>(props: LoadedItemsProps<Item>) {
  const { from, empty, autoLoadLimit, showsHeld, children } = props;
  const { errors, retry } = from;
  const isOutdated = use(IsOutdated) || Boolean(from.isOutdated);
  useReloadOnReconnect(from);

  const isInset = useIsInset(props.isInset);
  const surface = isInset ? CARD_SURFACE : undefined;

  const items = (from.value || showsHeld ? props.items : undefined) ?? from.value ?? [];
  const pages = 'hasMore' in from && (from.hasMore || from.isLoadingMore) ? from : undefined;

  if (items.length === 0) {
    if (from.isLoading)
      return (
        <div className={surface}>
          <LoadingRows count={isInset ? 6 : 2} />
        </div>
      );
    if (errors.length > 0) return <FailedState errors={errors} onRetry={retry} className={surface} />;

    // If a filter hides all rows of the pages so far, later pages may still have some. So do not say yet that there are none.
    if (!pages)
      return <EmptyState isCompact={!isInset} {...empty} className={cn(surface, empty.className)} />;
  }

  return (
    <div className="min-w-0">
      {items.length > 0 && (
        <IsOutdated value={isOutdated}>
          <ListedPages value={'hasMore' in from ? from : undefined}>{children(items)}</ListedPages>
        </IsOutdated>
      )}
      <ServerErrors errors={errors} onRetry={retry} className={isInset ? 'mt-4' : 'm-gutter'} />
      {pages && errors.length === 0 && <LoadMore from={pages} autoLoadLimit={autoLoadLimit} />}
    </div>
  );
});
