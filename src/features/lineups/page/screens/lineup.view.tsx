import { routeView } from '@core/router/route-view';
import { MenuItem } from '@ui/overlays/menu';
import { LineupPage } from '../lineup-page';
import { LineupRoute } from './lineup.route';

export const LineupView = routeView(LineupRoute, ({ route, screen }) => (
  <LineupPage
    screen={screen}
    branchId={route.param('branch_id')}
    shown={{ customerId: route.param('customer_id'), lineupId: route.param('lineup_id') }}
    menu={
      <MenuItem link={{ to: '~lineups.show.delete' }} icon="trash-alt" isDestructive>
        Delete
      </MenuItem>
    }
  />
));
