import { createContext } from 'react';

/** How the rows and the status labels of a card look, unless they say otherwise. */
export interface CardLook {
  /** With "stacked", the label stands above the value, which then has the whole width. */
  format?: 'minimal' | 'stacked';
  /** Use "right" for figures in a column, so that they can be compared. */
  textAlign?: 'left' | 'right';
  size?: 'xs' | 'sm' | 'base';
}

export const LookOfCard = createContext<CardLook>({});
