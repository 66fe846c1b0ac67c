import { createContext, use } from 'react';

export const CARD_SURFACE =
  'min-w-0 overflow-clip rounded-card border bg-surface shadow-card print:overflow-visible print:border-0 print:shadow-none';

export const InCard = createContext(false);

/** Returns whether a list or an empty state draws its own box. In a card it does not. */
export function useIsInset(isInset: boolean | undefined): boolean {
  const isInCard = use(InCard);

  return isInset ?? !isInCard;
}
