import { createContext } from 'react';
export type ListSize = 'xs' | 'sm' | 'base';

export const ListSizeContext = createContext<ListSize>('sm');

/** The place of the row being drawn, while rows are to enter one after another. */
export const EntryIndex = createContext<number | undefined>(undefined);
