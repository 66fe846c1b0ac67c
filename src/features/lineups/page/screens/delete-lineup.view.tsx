import { routeView } from '@core/router/route-view';
import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import { AlertBox } from '@ui/alerts/alert-box';
import { DeletePage } from '@ui/page/delete-page';
import { DeleteLineupRoute } from './delete-lineup.route';

export const DeleteLineupView = routeView(DeleteLineupRoute, ({ modelTask }) => (
  <DeletePage
    from={modelTask}
    kind="Lineup"
    nameOf={lineupLabel}
    warningFor={({ lineupDispatches }) =>
      lineupDispatches.length > 0 && (
        <AlertBox>Trucks were ordered from it. To call them off, cancel their shifts first.</AlertBox>
      )
    }
    cancelTo="~lineups.show"
    doneTo="~lineups"
  />
));
