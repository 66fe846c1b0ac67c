import { createContext, use } from 'react';

export const CARD_SURFACE =
  'min-w-0 overflow-clip rounded-card border bg-surface shadow-card print:overflow-visible print:border-0 print:shadow-none';

export const InCard = createContext(false);

/** A list or a state brings its own box unless it stands in a card. */
export function useIsInset(isInset: boolean | undefined): boolean {
  const isInCard = use(InCard);

  return isInset ?? !isInCard;
}
