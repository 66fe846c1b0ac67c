import { useService } from '@core/services/use-service';
import { useCallback, type RefCallback } from 'react';
import { PullToRefresh } from './pull-to-refresh';

/**
 * Returns a ref for the page's main container, or for a scrolling element. While a scrolling element shows, users pull that one.
 */
export function usePullToRefresh({ isMainContainer = false } = {}): RefCallback<HTMLElement> {
  const service = useService(PullToRefresh);

  return useCallback(
    (element: HTMLElement | null) => {
      if (!element) return;
      return isMainContainer ? service.bindMainContainer(element) : service.bindScroller(element);
    },
    [service, isMainContainer],
  );
}
