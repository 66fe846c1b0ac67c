import { useViewState } from '@core/views/use-view-state';
import { DragLayer } from '@ui/drag/drag-layer';
import { observer } from 'mobx-react-lite';
import { CrewBoard, type CrewBoardProps } from './board';
import { CrewBoardContext } from './board-context';
import { CrewBoardPage } from './board-page';
import { BoardDialogs } from './dialogs/board-dialogs';

export const DispatchBoard = observer(function DispatchBoard(props: CrewBoardProps) {
  const board = useViewState(CrewBoard, props);

  return (
    <CrewBoardContext value={board}>
      <CrewBoardPage />
      <DragLayer drag={board.drag} />
      {board.dialog && <BoardDialogs dialog={board.dialog} onClose={board.closeDialog} />}
    </CrewBoardContext>
  );
});
