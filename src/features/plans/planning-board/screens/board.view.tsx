import { routeView } from '@core/router/route-view';
import { planOwnerOf } from '@features/plans/templates/plan-owner';
import { PlanningBoard } from '../planning-board';
import { BoardRoute } from './board.route';

export const BoardView = routeView(BoardRoute, ({ route, screen }) => (
  <PlanningBoard screen={screen} {...planOwnerOf(route.params)} />
));
