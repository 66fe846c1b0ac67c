import type { LinkTarget } from '@core/router/link-target';
import { useService } from '@core/services/use-service';
import { SessionUser } from '@session/user/session-user';
import { planLink } from './plan-link';

type Plan = Parameters<typeof planLink>[0];

/** Leads nowhere, so that a link to it is plain text. */
const NO_PLAN: Plan = { id: '', customerId: null };

/** Branches and customers can open plans. A developer's members see their projects' plans only listed. */
export function useOpensPlans(): boolean {
  const { isAdmin, membershipOptions: memberships } = useService(SessionUser);

  return isAdmin || memberships.hasAccessToAnyBroker || memberships.hasAccessToAnyCustomer;
}

/** A `planLink` for lists that others see too. */
export function usePlanLink(): (plan: Plan) => LinkTarget {
  const opensPlans = useOpensPlans();

  return (plan) => planLink(opensPlans ? plan : NO_PLAN);
}
