import type { ReactNode } from 'react';

/** A unit, a sign or an icon at one end of an input. */
export function Affix({ side, children }: { side: 'start' | 'end'; children: ReactNode }) {
  if (!children) return null;

  return (
    <span
      className={`flex max-w-1/2 shrink-0 items-center overflow-hidden whitespace-nowrap text-ink-subtle ${side === 'start' ? '-mr-1 pl-2.5' : 'pr-2.5'}`}
    >
      {children}
    </span>
  );
}
