import type { RouteMember } from '@core/router/route-member';
import { BranchRoute } from '@session/perspectives/branch-route';
import { SessionUser } from '@session/user/session-user';

/** The branch's managers review certifications, and so do the managers of a customer that works with the trucker. */
export function maySetAnyStatus(route: RouteMember): boolean {
  return (
    route.enclosing(BranchRoute).isSessionUserManager ||
    route.use(SessionUser).isManagerOfTruckerCustomerTrucker
  );
}
