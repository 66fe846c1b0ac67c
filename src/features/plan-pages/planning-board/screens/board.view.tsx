import { routeView } from '@core/router/route-view';
import { planOwnerOf } from '@features/plans/navigation/plan-owner';
import { PlanningBoard } from '../planning-board';
import { BranchBoardRoute, CustomerBoardRoute } from './board.route';

function BoardView({ route }: { route: CustomerBoardRoute }) {
  return <PlanningBoard screen={route.screen} {...planOwnerOf(route.params)} />;
}

export const CustomerBoardView = routeView(CustomerBoardRoute, BoardView);

export const BranchBoardView = routeView(BranchBoardRoute, BoardView);
