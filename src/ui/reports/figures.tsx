import { Card } from '@ui/cards/card';
import { CardCells } from '@ui/cards/card-cells';
import type { ReactNode } from 'react';

/** The few headline figures with which a report begins: `CardCell`s. */
export function Figures({ children }: { children: ReactNode }) {
  return (
    <Card>
      <CardCells>{children}</CardCells>
    </Card>
  );
}
