import type { ReactNode } from 'react';

/** Cards that each load for themselves. One shows once those above it are known, so none moves away from under a finger. */
export function CardsInOrder({ children }: { children: ReactNode }) {
  return (
    <div className="grid grid-cols-1 gap-4 empty:hidden [&>:has(output[data-loading])~*]:invisible">
      {children}
    </div>
  );
}
