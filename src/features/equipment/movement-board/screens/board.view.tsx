import { routeView } from '@core/router/route-view';
import { useViewState } from '@core/views/use-view-state';
import { MovementBoard } from '../board';
import { BoardContext } from '../board-context';
import { BoardPage } from '../board-page';
import { MovementBoardRoute } from './board.route';

export const MovementBoardView = routeView(MovementBoardRoute, ({ route, screen }) => {
  const board = useViewState(MovementBoard, { branchId: route.param('branch_id'), screen });

  return (
    <BoardContext value={board}>
      <BoardPage />
    </BoardContext>
  );
});
