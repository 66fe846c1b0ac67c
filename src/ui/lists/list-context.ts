import { createContext } from 'react';
export type ListSize = 'xs' | 'sm' | 'base' | 'lg';

export const ListSizeContext = createContext<ListSize>('sm');

export type ListFormat = 'minimal' | 'stacked';

export const ListFormatContext = createContext<ListFormat>('minimal');

/** Whether the rows have numbers. */
export const NumbersRows = createContext(false);

/** The index of the row that is being drawn. Undefined if the rows appear without an animation. */
export const EntryIndex = createContext<number | undefined>(undefined);
