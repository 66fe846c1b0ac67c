import type { ReactNode } from 'react';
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
  return (
    <section
      aria-label={label}
      className={cn(
        'sticky bottom-[calc(var(--tab-bar-height,0px)+1rem)] z-20 order-last flex flex-wrap items-center gap-3 rounded-card border bg-raised px-gutter py-3 shadow-overlay',
        className,
      )}
    >
      {children}
    </section>
  );
}
