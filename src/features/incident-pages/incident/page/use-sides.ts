import { useService } from '@core/services/use-service';
import { SessionUser } from '@session/user/session-user';

/** Customers open plans and truckers open shifts; a branch's members open both. */
export function useSides() {
  const { isAdmin, membershipOptions: memberships } = useService(SessionUser);
  const isOfBranch = isAdmin || memberships.hasAccessToAnyBroker;

  return {
    opensPlans: isOfBranch || memberships.hasAccessToAnyCustomer,
    opensShifts: isOfBranch || memberships.hasAccessToAnyTrucker,
  };
}
