import { useService } from '@core/services/use-service';
import { SessionUser } from '@session/user/session-user';

/** Branches and customers can open plans. A link to a plan finds out by itself whether it may. */
export function useOpensPlans(): boolean {
  const { isAdmin, membershipOptions: memberships } = useService(SessionUser);

  return isAdmin || memberships.hasAccessToAnyBroker || memberships.hasAccessToAnyCustomer;
}
