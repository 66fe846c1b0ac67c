import { Outlet } from '@core/router/outlet';
import { routeView } from '@core/router/route-view';
import { Translated } from '@platform/translation/translated';
import { MembershipAreaRoute } from './membership-area.route';

export const MembershipAreaView = routeView(MembershipAreaRoute, () => (
  <Translated>
    <Outlet />
  </Translated>
));
