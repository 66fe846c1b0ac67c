import type { Owner } from '@core/services/owner';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';

/** The side on whose pages an incident is read: the one in view, else the user's own. A branch's members have none. */
export function incidentSide({ app }: Pick<Owner, 'app'>): 'customer' | 'trucker' | undefined {
  const { customerId, truckerId } = app.use(NavHierarchy);
  if (truckerId) return 'trucker';
  if (customerId) return 'customer';

  const { isAdmin, membershipOptions: memberships } = app.use(SessionUser);
  if (isAdmin || memberships.hasAccessToAnyBroker) return undefined;
  if (memberships.hasAccessToAnyCustomer) return 'customer';

  return memberships.hasAccessToAnyTrucker ? 'trucker' : undefined;
}
