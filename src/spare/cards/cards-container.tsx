import { Heading } from '@ui/layout/heading';
import type { ReactNode } from 'react';

/** Heads a group of cards, such as those of one day, and stays in view while they scroll. */
export function CardSeparator({ children }: { children: ReactNode }) {
  return (
    <Heading className="sticky top-title-bar z-10 col-span-full -my-2 flex items-center gap-3 bg-canvas py-2 text-xs font-medium text-ink-muted before:grow before:border-t after:grow after:border-t">
      {children}
    </Heading>
  );
}
