import { useService } from '@core/services/use-service';
import type { PagedLoadable } from '@core/tasks/loadable';
import { Scroller } from '@session/layout/scroller';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Btn } from '../buttons/btn';
import { InViewportTrigger } from '../scrolling/in-viewport-trigger';

interface LoadMoreProps {
  from: Pick<PagedLoadable<unknown>, 'hasMore' | 'isLoadingMore' | 'loadMore'>;
  autoLoadLimit?: number;
}

/** Stands at the end of a list with pages. It loads the next page when the user scrolls near, or presses its button. */
export const LoadMore = observer(function LoadMore({ from, autoLoadLimit = Infinity }: LoadMoreProps) {
  const [autoLoads, setAutoLoads] = useState(0);
  const { returnPosition } = useService(Scroller);

  if (!from.hasMore && !from.isLoadingMore) return null;

  function autoLoad() {
    setAutoLoads(autoLoads + 1);
    from.loadMore();
  }

  return (
    <div className="flex flex-col items-center py-3 [overflow-anchor:none]">
      {/* Created again after each page. If that page was too short to fill the view, the next one then loads too. */}
      {!from.isLoadingMore && autoLoads < autoLoadLimit && (
        // If the user returns to a place further down, the pages up to there load, too.
        <InViewportTrigger tolerance={300 + returnPosition} onEnter={autoLoad} />
      )}

      <Btn variant="ghost" size="sm" isPending={from.isLoadingMore} onClick={from.loadMore}>
        {from.isLoadingMore ? 'Loading more' : 'Load more'}
      </Btn>
      <span className="hidden text-ink-muted print:inline">
        The list goes on. Load more of it to print it.
      </span>
    </div>
  );
});
