import type { Owner } from '@core/services/owner';
import { isMemberOfOrganization } from '@lib/hauling/memberships';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';

/**
 * Returns the side from which the user reads an incident. This is the side whose pages are open, or else the user's own. A user
 * of both sides reads about their own trucks as the trucker. For a member of the branch, this is undefined.
 */
export function incidentSide(
  { app }: Pick<Owner, 'app'>,
  incidentTruckerId: Maybe<string>,
): 'customer' | 'trucker' | undefined {
  const { customerId, truckerId } = app.use(NavHierarchy);
  if (truckerId) return 'trucker';
  if (customerId) return 'customer';

  const { isAdmin, membershipOptions: memberships } = app.use(SessionUser);
  if (isAdmin || memberships.hasAccessToAnyBroker) return undefined;
  if (isMemberOfOrganization(memberships.truckerMemberships, incidentTruckerId)) return 'trucker';
  if (memberships.hasAccessToAnyCustomer) return 'customer';

  return memberships.hasAccessToAnyTrucker ? 'trucker' : undefined;
}
