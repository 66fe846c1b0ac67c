import { useViewState } from '@core/views/use-view-state';
import { observer } from 'mobx-react-lite';
import { useMemo, useState } from 'react';
import { BoardContext, type BoardDialog } from './board-context';
import { BoardDialogs } from './board-dialogs';
import { BoardPage } from './board-page';
import { BoardCopies } from './copies/board-copies';
import { BoardDrag } from './dragging/board-drag';
import { BoardLineups } from './lineups/board-lineups';
import { BulkMove } from './moves/bulk-move';
import { PlanMoves } from './moves/plan-moves';
import { BoardPlans, type BoardProps } from './plans/board-plans';

export const PlanningBoard = observer(function PlanningBoard(props: BoardProps) {
  const plans = useViewState(BoardPlans, props);
  const lineups = useViewState(BoardLineups, { plans });
  const moves = useViewState(PlanMoves, { plans, lineups });
  const bulkMove = useViewState(BulkMove, { plans, moves });
  const copies = useViewState(BoardCopies, { plans, lineups });
  const drag = useViewState(BoardDrag, { moves, copies });
  const [dialog, openDialog] = useState<BoardDialog | null>(null);

  const board = useMemo(
    () => ({ plans, lineups, moves, bulkMove, copies, drag, openDialog }),
    [plans, lineups, moves, bulkMove, copies, drag],
  );

  return (
    <BoardContext value={board}>
      <BoardPage />
      {dialog && <BoardDialogs dialog={dialog} onClose={() => openDialog(null)} />}
    </BoardContext>
  );
});
