import { routeView } from '@core/router/route-view';
import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import { DeletePage } from '@ui/page/delete-page';
import { DeleteLineupRoute } from './delete-lineup.route';

export const DeleteLineupView = routeView(DeleteLineupRoute, ({ modelTask }) => (
  <DeletePage
    from={modelTask}
    kind="Lineup"
    nameOf={lineupLabel}
    cancelTo="~lineups.show"
    doneTo="~lineups"
  />
));
