import type { ReactNode } from 'react';
import { cn } from '../theme/cn';

interface Props {
  /** Names the bar for screen readers. */
  label: string;
  className?: string;
  children: ReactNode;
}

/** The last child of a page, or of a column, at whose lower edge it stays in view until the end of that is reached. */
export function StickyBar({ label, className, children }: Props) {
  return (
    <section
      aria-label={label}
      className={cn(
        'sticky bottom-[calc(var(--tab-bar-height,0px)+1rem)] z-20 flex flex-wrap items-center gap-3 rounded-card border bg-raised px-gutter py-3 shadow-overlay',
        className,
      )}
    >
      {children}
    </section>
  );
}
