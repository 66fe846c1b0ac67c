import { useViewState } from '@core/views/use-view-state';
import { DragLayer } from '@ui/drag/drag-layer';
import { observer } from 'mobx-react-lite';
import { Board, type BoardProps } from './board';
import { BoardContext } from './board-context';
import { BoardDialogs } from './board-dialogs';
import { BoardPage } from './board-page';

export const PlanningBoard = observer(function PlanningBoard(props: BoardProps) {
  const board = useViewState(Board, props);

  return (
    <BoardContext value={board}>
      <BoardPage />
      <DragLayer drag={board.drag} />
      {board.dialog && <BoardDialogs dialog={board.dialog} onClose={board.closeDialog} />}
    </BoardContext>
  );
});
