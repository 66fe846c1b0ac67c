import type { ReactNode } from 'react';
import { heightBelow } from '../layout/free-height';
import { useMeasure } from '../layout/use-measure';

interface Props {
  /** Makes the container reach at least to the bottom of the window. */
  fillsWindow?: boolean;
  children: ReactNode;
}

export function CardsContainer({ fillsWindow, children }: Props) {
  const [ref, minHeight] = useMeasure(heightBelow);

  return (
    <div
      {...(fillsWindow && { ref, style: { minHeight } })}
      className="grid grid-cols-1 content-start items-start gap-4"
    >
      {children}
    </div>
  );
}
