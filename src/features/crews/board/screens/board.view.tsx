import { routeView } from '@core/router/route-view';
import { DispatchBoard } from '../dispatch-board';
import { BranchCrewBoardRoute, CustomerCrewBoardRoute } from './board.route';

function BoardView({ route }: { route: CustomerCrewBoardRoute }) {
  return <DispatchBoard screen={route.screen} customerId={route.params.customer_id} />;
}

export const CustomerCrewBoardView = routeView(CustomerCrewBoardRoute, BoardView);

export const BranchCrewBoardView = routeView(BranchCrewBoardRoute, BoardView);
