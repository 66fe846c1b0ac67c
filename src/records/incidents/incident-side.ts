import type { Owner } from '@core/services/owner';
import { isMemberOfOrganization } from '@lib/hauling/memberships';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';

/**
 * Returns whose pages show an incident to the user: the customer's or the trucker's. The open pages decide, or else the user's
 * memberships. Members of the branch get undefined, because they may open both.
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
