import type { ReactNode } from 'react';

/** Buttons that lie over the corner of a `group/item` and show on hover or focus; always, under a finger. */
export function HoverActions({ children }: { children: ReactNode }) {
  return (
    <div className="absolute top-0.5 right-0.5 flex items-center rounded-control bg-inherit opacity-0 group-focus-within/item:opacity-100 group-hover/item:opacity-100 has-aria-expanded:opacity-100 touch:opacity-100">
      {children}
    </div>
  );
}
