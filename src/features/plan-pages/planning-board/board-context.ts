import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import type { Day } from '@lib/dates/day';
import { createContext, use } from 'react';
import type { BoardCopies } from './copies/board-copies';
import type { BoardDrag } from './dragging/board-drag';
import type { BoardLineups } from './lineups/board-lineups';
import type { BulkMove } from './moves/bulk-move';
import type { PlanMoves } from './moves/plan-moves';
import type { BoardPlans } from './plans/board-plans';
import type { BoardPlan } from './records/schedule';

export type BoardDialog =
  | { kind: 'move-plan'; plan: BoardPlan }
  | { kind: 'change-schedule'; planId: string }
  | { kind: 'quick-edit'; plan: BoardPlan }
  | { kind: 'copy-plan'; plan: BoardPlan }
  | { kind: 'copy-plans'; planIds: readonly string[] }
  | { kind: 'copy-lineup'; lineup: ListedLineup }
  | { kind: 'new-lineup'; day: Day };

/** The parts of a board's state. The object never changes, so a card is drawn again only for what it observes. */
export interface Board {
  plans: BoardPlans;
  lineups: BoardLineups;
  moves: PlanMoves;
  bulkMove: BulkMove;
  copies: BoardCopies;
  drag: BoardDrag;
  openDialog: (dialog: BoardDialog) => void;
}

export const BoardContext = createContext<Board | null>(null);

export function useBoard(): Board {
  const board = use(BoardContext);
  if (!board) throw new Error('This belongs on a planning board');

  return board;
}
