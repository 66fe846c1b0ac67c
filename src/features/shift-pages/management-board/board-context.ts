import { createContext, use } from 'react';
import type { Board } from './board';

export const BoardContext = createContext<Board | null>(null);

export function useBoard(): Board {
  const board = use(BoardContext);
  if (!board) throw new Error('This belongs on the shift management board');

  return board;
}
