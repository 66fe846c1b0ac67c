import { freeHeight } from '@spare/layout/free-height';
import { useMeasure } from '@ui/layout/use-measure';
import type { ReactNode } from 'react';

interface DynamicHeightWrapperProps {
  subtractSelectors?: readonly string[];
  reCalculateOn?: unknown;
  children: (height: number) => ReactNode;
}

/** Tells a board, a map or a long table how much of the window the fixed bars leave it. */
export function DynamicHeightWrapper({
  subtractSelectors,
  reCalculateOn,
  children,
}: DynamicHeightWrapperProps) {
  const [ref, height] = useMeasure(() => freeHeight(subtractSelectors), reCalculateOn);

  return <div ref={ref}>{children(height)}</div>;
}
