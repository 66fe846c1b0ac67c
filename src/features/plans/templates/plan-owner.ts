import type { Behaviour } from '@core/router/behaviour';
import type { Params } from '@core/router/route-name';
import { guard } from '@session/guards/guard';

/** The branch or the customer whose plans a screen shows. */
export interface PlanOwner {
  organizationModelName: 'broker' | 'customer';
  organizationId: string;
}

export function planOwnerOf({ branch_id: branchId = '', customer_id: customerId }: Params): PlanOwner {
  return customerId
    ? { organizationModelName: 'customer', organizationId: customerId }
    : { organizationModelName: 'broker', organizationId: branchId };
}

/** A customer's route has admitted the user already; a branch's admits everybody. */
export function requirePlanOwnerAccess(params: () => Params): Behaviour {
  return guard((user) => !!params().customer_id || user.isMemberOfBranch);
}
