import { useMeasure } from '@ui/layout/use-measure';
import type { ReactNode } from 'react';

interface ContainerDimensionsProps {
  heightPadding?: number;
  children: (dimensions: { width: number; height: number }) => ReactNode;
}

/** Gives a chart the available width, and the window's height less some padding. */
export function ContainerDimensions({ heightPadding, children }: ContainerDimensionsProps) {
  const [widthRef, width] = useMeasure((element) => element.clientWidth);
  const [heightRef, windowHeight] = useMeasure(() => window.innerHeight);

  return (
    <div ref={heightRef} className="min-w-0">
      {/* Measures an empty block, because the content itself could keep its container too wide. */}
      <div ref={widthRef} />
      {windowHeight > 0 && children({ width, height: windowHeight - (heightPadding || 170) })}
    </div>
  );
}
