import { Card } from '@ui/cards/card';
import { CardCells } from '@ui/cards/card-cells';
import type { ReactNode } from 'react';

/** Shows the most important figures at the top of a report. Put `CardCell`s in it. */
export function Figures({ children }: { children: ReactNode }) {
  return (
    <Card>
      <CardCells>{children}</CardCells>
    </Card>
  );
}
