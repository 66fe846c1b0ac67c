import { createContext, type ReactNode } from 'react';
import { CARD_SURFACE, InCard } from '../cards/card-surface';
import { cn } from '../theme/cn';

interface AlertStack {
  /** For each alert, its name in addresses and callbacks, and its title. */
  namesHash: Record<string, { shortName: string; fullName: string }>;
  /** Short names, with commas, of the alerts that open on load. */
  openAlerts?: string | null;
  onCollapseChange?: (shortName: string, isOpen: boolean) => void;
  /** Asks for the records of one alert. */
  onRefresh?: (shortName: string) => void;
}

export const AlertCardsContext = createContext<AlertStack>({ namesHash: {} });

/** A stack of `AlertCard`s, each counting the records that need attention. */
export function AlertCards({ children, ...stack }: AlertStack & { children: ReactNode }) {
  return (
    <div className={cn(CARD_SURFACE, 'divide-y')}>
      <AlertCardsContext value={stack}>
        <InCard value>{children}</InCard>
      </AlertCardsContext>
    </div>
  );
}
