import type { ReactNode } from 'react';

export function CardsContainer({ children }: { children: ReactNode }) {
  return <div className="grid grid-cols-1 content-start items-start gap-4">{children}</div>;
}
