import type { RouteMember } from '@core/router/route-member';
import { BranchRoute } from '@session/perspectives/branch-route';
import { SessionUser } from '@session/user/session-user';

/**
 * Returns true if the user may review certifications: as a manager of the branch, or of a customer that works with the trucker.
 */
export function maySetAnyStatus(route: RouteMember): boolean {
  return (
    route.enclosing(BranchRoute).isSessionUserManager ||
    route.use(SessionUser).isManagerOfTruckerCustomerTrucker
  );
}
