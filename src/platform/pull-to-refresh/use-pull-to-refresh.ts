import { useService } from '@core/services/use-service';
import { useCallback, type RefCallback } from 'react';
import { PullToRefresh } from './pull-to-refresh';

/** A ref for the frame's main container, or for a scrolling element that takes the gesture over while it shows. */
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
