import { type ReactNode, useEffect } from 'react';
import { useMeasure } from '../layout/use-measure';
import { cn } from '../theme/cn';

interface Props {
  /** Names the bar for screen readers. */
  label: string;
  className?: string;
  children: ReactNode;
}

/**
 * Shows at the end of its column, and in view until that is reached. Write it before the column's long list all the same,
 * so that the keyboard need not go through every row to get to it.
 */
export function StickyBar({ label, className, children }: Props) {
  const [ref, height] = useMeasure((bar) => bar.offsetHeight);

  // Notices stay above the bar. If the bar covers the focused element, the page scrolls.
  useEffect(() => {
    const { style } = document.documentElement;
    if (height > 0) style.setProperty('--sticky-bar-height', `calc(${height}px + 1rem)`);

    return () => void style.removeProperty('--sticky-bar-height');
  }, [height]);

  return (
    <section
      ref={ref}
      aria-label={label}
      className={cn(
        // The buttons in the bar are in view already, so the page need not scroll for them.
        '**:scroll-mb-[calc(-1*var(--sticky-bar-height,0px))]',
        'sticky bottom-[calc(var(--tab-bar-height,0px)+1rem)] z-20 order-last flex flex-wrap items-center gap-3 rounded-card border bg-raised px-gutter py-3 shadow-overlay',
        className,
      )}
    >
      {children}
    </section>
  );
}
