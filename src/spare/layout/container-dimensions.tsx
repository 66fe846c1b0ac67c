import { useMeasure } from '@ui/layout/use-measure';
import type { ReactNode } from 'react';

interface ContainerDimensionsProps {
  heightPadding?: number;
  children: (dimensions: { width: number; height: number }) => ReactNode;
}

/** Tells a chart the width that it may take, and the window's height less some padding. */
export function ContainerDimensions({ heightPadding, children }: ContainerDimensionsProps) {
  const [widthRef, width] = useMeasure((element) => element.clientWidth);
  const [heightRef, windowHeight] = useMeasure(() => window.innerHeight);

  return (
    <div ref={heightRef} className="min-w-0">
      {/* An empty block is measured, because the content could hold its own container open. */}
      <div ref={widthRef} />
      {windowHeight > 0 && children({ width, height: windowHeight - (heightPadding || 170) })}
    </div>
  );
}
