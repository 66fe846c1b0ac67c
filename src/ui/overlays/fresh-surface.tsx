import type { ReactNode } from 'react';
import { BtnDefaults } from '../buttons/btn-look';
import { InCard } from '../cards/card-surface';

/** Resets what the children would take from the bar or the card in which the overlay was opened. */
export function FreshSurface({ children }: { children: ReactNode }) {
  return (
    <BtnDefaults value={null}>
      <InCard value={null}>{children}</InCard>
    </BtnDefaults>
  );
}
