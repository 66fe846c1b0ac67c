import { freeHeight } from '@spare/layout/free-height';
import { useMeasure } from '@ui/layout/use-measure';
import type { ReactNode } from 'react';

interface DynamicHeightWrapperProps {
  subtractSelectors?: readonly string[];
  reCalculateOn?: unknown;
  children: (height: number) => ReactNode;
}

/** Gives a board, a map or a long table the height that the fixed bars leave free. */
export function DynamicHeightWrapper({
  subtractSelectors,
  reCalculateOn,
  children,
}: DynamicHeightWrapperProps) {
  const [ref, height] = useMeasure(() => freeHeight(subtractSelectors), reCalculateOn);

  return <div ref={ref}>{children(height)}</div>;
}
