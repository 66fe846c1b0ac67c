import { routeView } from '@core/router/route-view';
import { DispatchBoard } from '../dispatch-board';
import { CrewBoardRoute } from './board.route';

export const CrewBoardView = routeView(CrewBoardRoute, ({ route, screen }) => (
  <DispatchBoard screen={screen} customerId={route.params.customer_id} />
));
