import { useService } from '@core/services/use-service';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useCallback, useState } from 'react';
import { Printing } from '../print/printing';
import { GapFiller } from './gap-filler';

interface OnceNearViewProps {
  /** The assumed height in pixels. If it is right, the page hardly grows while the user scrolls. */
  height: number;
  children: ReactNode;
}

/** Draws its children when they first come near the view, and then keeps them. What they show also loads only then. */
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
      {/* A screen reader skips an empty place. With this text, it stops here, and the children are drawn. */}
      <span className="sr-only">More</span>
    </div>
  );
});
