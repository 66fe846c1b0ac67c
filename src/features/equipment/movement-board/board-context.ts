import { createContext, use } from 'react';
import type { MovementBoard } from './board';

export const BoardContext = createContext<MovementBoard | null>(null);

export function useBoard(): MovementBoard {
  const board = use(BoardContext);
  if (!board) throw new Error('This belongs on an equipment movement board');

  return board;
}
