import { createContext, use } from 'react';
import { CardSections } from '../cards/use-card-sections';

export type ListSize = 'xs' | 'sm' | 'base';

export const ListSizeContext = createContext<ListSize>('sm');

/** The place of the row being drawn, while rows are to enter one after another. */
export const EntryIndex = createContext<number | undefined>(undefined);

/** A list brings its own box unless it stands in a card. */
export function useIsInset(isInset: boolean | undefined): boolean {
  const card = use(CardSections);

  return isInset ?? card === null;
}
