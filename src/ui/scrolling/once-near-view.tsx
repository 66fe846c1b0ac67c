import { useService } from '@core/services/use-service';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useCallback, useState } from 'react';
import { Printing } from '../print/printing';
import { GapFiller } from './gap-filler';

interface OnceNearViewProps {
  /** A guess in pixels, which keeps the page from growing much as it is read. */
  height: number;
  children: ReactNode;
}

/** Makes its children when they first come near the view, with all that they load, and keeps them from then on. */
export const OnceNearView = observer(function OnceNearView({ height, children }: OnceNearViewProps) {
  const filler = useService(GapFiller);
  const { isPrinting } = useService(Printing);
  const [hasBeenNear, setHasBeenNear] = useState(false);

  const watch = useCallback(
    (gap: Element | null) => (gap ? filler.watch(gap, () => setHasBeenNear(true)) : undefined),
    [filler],
  );

  if (hasBeenNear || isPrinting) return children;

  return (
    <div ref={watch} style={{ height }}>
      {/* A screen reader passes over an empty place, and so would never come near it. */}
      <span className="sr-only">More</span>
    </div>
  );
});
