import { useService } from '@core/services/use-service';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useCallback, useState } from 'react';
import { Printing } from '../print/printing';
import { NearViewWatcher } from './near-view-watcher';

interface OnceNearViewProps {
  /** A guess in pixels, which keeps the page from growing much as it is read. */
  height: number;
  children: ReactNode;
}

/** Makes its children when they first come near the view, with all that they load, and keeps them from then on. */
export const OnceNearView = observer(function OnceNearView({ height, children }: OnceNearViewProps) {
  const watcher = useService(NearViewWatcher);
  const { isPrinting } = useService(Printing);
  const [hasBeenNear, setHasBeenNear] = useState(false);

  const watch = useCallback(
    (element: Element | null) => {
      if (!element) return;

      // What is hidden measures as lying at the top of the window.
      return watcher.watch(
        element,
        (isNear) => isNear && !element.closest('[hidden]') && setHasBeenNear(true),
      );
    },
    [watcher],
  );

  return hasBeenNear || isPrinting ? children : <div ref={watch} style={{ height }} />;
});
