import type { Owner } from '@core/services/owner';
import { isMemberOfOrganization } from '@lib/hauling/memberships';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';

/**
 * The side on whose pages an incident is read: the one in view, else the user's own. Whoever is on both reads what happened to
 * their own trucks on the trucker's. A branch's members have none.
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
