import { createContext, type ReactNode } from 'react';
import { CARD_SURFACE, type CardLook, InCard } from '../cards/card-surface';
import { cn } from '../theme/cn';

const USUAL_LOOK: CardLook = {};

interface AlertStack {
  /** The alerts by key. `shortName` is used in addresses and callbacks, and `fullName` is the title. */
  namesHash: Record<string, { shortName: string; fullName: string }>;
  /** The short names of the alerts that are open at first, separated by commas. */
  openAlerts?: string | null;
  onCollapseChange?: (shortName: string, isOpen: boolean) => void;
  /** Called to load the records of one alert. */
  onRefresh?: (shortName: string) => void;
}

export const AlertCardsContext = createContext<AlertStack>({ namesHash: {} });

/** A stack of `AlertCard`s. Each shows how many records need attention. */
export function AlertCards({ children, ...stack }: AlertStack & { children: ReactNode }) {
  return (
    <div className={cn(CARD_SURFACE, 'divide-y')}>
      <AlertCardsContext value={stack}>
        <InCard value={USUAL_LOOK}>{children}</InCard>
      </AlertCardsContext>
    </div>
  );
}
