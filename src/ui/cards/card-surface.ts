import { createContext, use } from 'react';

export const CARD_SURFACE =
  'min-w-0 overflow-clip rounded-card border bg-surface shadow-card print:overflow-visible print:border-0 print:shadow-none';

/** How the rows and the status labels of a card look, unless they say otherwise. */
export interface CardLook {
  /** With "stacked", the label stands above the value, which then has the whole width. */
  format?: 'minimal' | 'stacked';
  /** Use "right" for figures in a column, so that they can be compared. */
  textAlign?: 'left' | 'right';
  size?: 'xs' | 'sm' | 'base';
}

/** The look of the card in which a piece stands. Null outside of cards. */
export const InCard = createContext<CardLook | null>(null);

/** Returns whether a list or an empty state draws its own box. In a card it does not. */
export function useIsInset(isInset: boolean | undefined): boolean {
  const card = use(InCard);

  return isInset ?? !card;
}
