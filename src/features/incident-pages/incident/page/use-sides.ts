import { useService } from '@core/services/use-service';
import { useOpensPlans } from '@features/plans/navigation/use-plan-link';
import { SessionUser } from '@session/user/session-user';

/** Customers open plans and truckers open shifts; a branch's members open both. */
export function useSides() {
  const { isAdmin, membershipOptions: memberships } = useService(SessionUser);

  return {
    opensPlans: useOpensPlans(),
    opensShifts: isAdmin || memberships.hasAccessToAnyBroker || memberships.hasAccessToAnyTrucker,
  };
}
