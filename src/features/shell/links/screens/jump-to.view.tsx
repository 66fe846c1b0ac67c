import { routeView } from '@core/router/route-view';
import { JumpToRoute } from './jump-to.route';
import { NothingToOpen } from './nothing-to-open';

export const JumpToView = routeView(JumpToRoute, () => <NothingToOpen />);
