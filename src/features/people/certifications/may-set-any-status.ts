import type { RouteMember } from '@core/router/route-member';
import { BranchRoute } from '@session/perspectives/branch-route';
import { SessionUser } from '@session/user/session-user';

/**
 * Whether the user may review certifications. The branch's managers may, and the managers of a customer that works with the
 * trucker.
 */
export function maySetAnyStatus(route: RouteMember): boolean {
  return (
    route.enclosing(BranchRoute).isSessionUserManager ||
    route.use(SessionUser).isManagerOfTruckerCustomerTrucker
  );
}
