import { createContext, use } from 'react';
import type { CrewBoard } from './board';

export const CrewBoardContext = createContext<CrewBoard | null>(null);

export function useCrewBoard(): CrewBoard {
  const board = use(CrewBoardContext);
  if (!board) throw new Error('This belongs on a crew board');

  return board;
}
