import type { ReactNode } from 'react';
import { heightBelow } from '../layout/free-height';
import { Heading } from '../layout/heading';
import { useMeasure } from '../layout/use-measure';
import { cn } from '../theme/cn';

const COLUMNS = { 1: '', 2: 'lg:grid-cols-2', 3: 'md:grid-cols-2 xl:grid-cols-3' };

interface CardsContainerProps {
  /** On a wide screen; a phone always has one. */
  columns?: keyof typeof COLUMNS;
  /** Reaches at least to the bottom of the window. */
  fillsWindow?: boolean;
  className?: string;
  children: ReactNode;
}

export function CardsContainer({ columns = 1, fillsWindow, className, children }: CardsContainerProps) {
  const [ref, minHeight] = useMeasure(heightBelow);

  return (
    <div
      {...(fillsWindow && { ref, style: { minHeight } })}
      className={cn('grid grid-cols-1 content-start items-start gap-4', COLUMNS[columns], className)}
    >
      {children}
    </div>
  );
}

/**
 * Names the cards below it, such as those of one day, and stays in view while they scroll by.
 * @public
 */
export function CardSeparator({ children }: { children: ReactNode }) {
  return (
    <Heading className="sticky top-title-bar z-10 col-span-full -my-2 flex items-center gap-3 bg-canvas py-2 text-xs font-medium text-ink-muted before:grow before:border-t after:grow after:border-t">
      {children}
    </Heading>
  );
}
