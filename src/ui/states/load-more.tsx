import type { PagedLoadable } from '@core/tasks/loadable';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Btn } from '../buttons/btn';
import { InViewportTrigger } from '../scrolling/in-viewport-trigger';

interface LoadMoreProps {
  from: Pick<PagedLoadable<unknown>, 'hasMore' | 'isLoadingMore' | 'loadMore'>;
  autoLoadLimit?: number;
}

/** The end of a paged list: it asks for the next page as it nears the viewport, or when its button is pressed. */
export const LoadMore = observer(function LoadMore({ from, autoLoadLimit = Infinity }: LoadMoreProps) {
  const [autoLoads, setAutoLoads] = useState(0);

  if (!from.hasMore && !from.isLoadingMore) return null;

  function autoLoad() {
    setAutoLoads(autoLoads + 1);
    from.loadMore();
  }

  return (
    <div className="flex flex-col items-center py-3 [overflow-anchor:none]">
      {/* Made anew after each page, so that it fires again when a page was too short to push it out of view. */}
      {!from.isLoadingMore && autoLoads < autoLoadLimit && (
        <InViewportTrigger tolerance={300} onEnter={autoLoad} />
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
