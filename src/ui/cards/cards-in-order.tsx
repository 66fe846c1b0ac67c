import type { ReactNode } from 'react';

/**
 * For cards that load separately. A card shows only when all cards above it have loaded, so that none moves while the user wants
 * to press it.
 */
export function CardsInOrder({ children }: { children: ReactNode }) {
  return (
    <div className="grid grid-cols-1 gap-4 empty:hidden [&>:has(output[data-loading])~*]:invisible">
      {children}
    </div>
  );
}
