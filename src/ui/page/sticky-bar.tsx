import { type ReactNode, useEffect } from 'react';
import { useMeasure } from '../layout/use-measure';
import { cn } from '../theme/cn';

interface Props {
  /** What screen readers call this bar. */
  label: string;
  className?: string;
  children: ReactNode;
}

/**
 * A bar at the end of its column. It stays in view until the user has scrolled there. Write it before a long list. Otherwise, a
 * keyboard user would have to go through all rows to reach it.
 */
export function StickyBar({ label, className, children }: Props) {
  const [ref, height] = useMeasure((bar) => bar.offsetHeight);

  // Tells the page how high the bar is. Notices then stay above it, and the page scrolls if the bar covers the focused element.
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
        // The buttons in the bar are always in view, so the page must not scroll to them.
        '**:scroll-mb-[calc(-1*var(--sticky-bar-height,0px))]',
        'sticky bottom-[calc(var(--tab-bar-height,0px)+1rem)] z-20 order-last flex flex-wrap items-center gap-3 rounded-card border bg-raised px-gutter py-3 shadow-overlay',
        className,
      )}
    >
      {children}
    </section>
  );
}
