import { createContext, use } from 'react';
import type { Board } from './board';

/** The object never changes, so a card is drawn again only for what it observes. */
export const BoardContext = createContext<Board | null>(null);

export function useBoard(): Board {
  const board = use(BoardContext);
  if (!board) throw new Error('This belongs on a planning board');

  return board;
}
