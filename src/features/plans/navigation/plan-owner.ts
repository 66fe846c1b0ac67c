import type { Params } from '@core/router/route-name';
import type { Maybe } from '@lib/values/presence';

/** The branch or the customer whose plans a screen shows. */
export interface PlanOwner {
  readonly organizationModelName: 'broker' | 'customer';
  readonly organizationId: string;
}

interface OwnedPlan {
  readonly customerId: Maybe<string>;
  readonly customer: Maybe<{ readonly brokerId: Maybe<string> }>;
}

export function planOwnerOf({ branch_id: branchId = '', customer_id: customerId }: Params): PlanOwner {
  return customerId
    ? { organizationModelName: 'customer', organizationId: customerId }
    : { organizationModelName: 'broker', organizationId: branchId };
}

/** The server's filter for the owner's plans or lineups. */
export function ownerFilterOf({ organizationModelName, organizationId }: PlanOwner): Record<string, string> {
  return { [organizationModelName]: organizationId };
}

export function belongsToOwner(
  plan: OwnedPlan,
  { organizationModelName, organizationId }: PlanOwner,
): boolean {
  return (organizationModelName === 'broker' ? plan.customer?.brokerId : plan.customerId) === organizationId;
}
