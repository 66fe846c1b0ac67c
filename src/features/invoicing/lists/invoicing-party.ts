import type { RouteMember } from '@core/router/route-member';
import { capitalize } from '@lib/text/casing';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import type { Right } from '@session/rights/rights';

/** Who may put an organization's invoices into batches. */
export const BATCHING_RIGHTS: readonly Right[] = ['isAdmin', 'isMemberOfBranch', 'isManagerMemberOfCustomer'];

const ROOTS = { broker: BRANCH, customer: CUSTOMER, trucker: TRUCKER } as const;

export type PartyType = keyof typeof ROOTS;

/** The organization whose invoices a screen shows. */
export interface Party {
  type: PartyType;
  id: string;
  /** "Broker|1" */
  reference: string;
  /** The route of its own page. */
  root: (typeof ROOTS)[PartyType];
}

export function partyOf(route: RouteMember): Party {
  const { customer_id: customerId, trucker_id: truckerId } = route.params;
  const type = truckerId ? 'trucker' : customerId ? 'customer' : 'broker';
  const id = truckerId ?? customerId ?? route.param('branch_id');

  return { type, id, reference: `${capitalize(type)}|${id}`, root: ROOTS[type] };
}
