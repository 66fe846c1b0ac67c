import type { ReactNode } from 'react';

/** Buttons over the corner of a `group/item`. They show on hover and focus, and always on a touch screen. */
export function HoverActions({ children }: { children: ReactNode }) {
  return (
    <div className="absolute top-0.5 right-0.5 flex items-center rounded-control bg-inherit opacity-0 group-focus-within/item:opacity-100 group-hover/item:opacity-100 has-aria-expanded:opacity-100 touch:opacity-100">
      {children}
    </div>
  );
}
