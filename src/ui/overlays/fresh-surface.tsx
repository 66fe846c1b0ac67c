import type { ReactNode } from 'react';
import { BtnDefaults } from '../buttons/btn-look';
import { InCard } from '../cards/card-surface';

/** An overlay does not take after the bar or the card from which it was opened. */
export function FreshSurface({ children }: { children: ReactNode }) {
  return (
    <BtnDefaults value={null}>
      <InCard value={false}>{children}</InCard>
    </BtnDefaults>
  );
}
