import type { Route } from '@core/router/route';

export type DaysOwner = 'broker' | 'customer' | 'trucker';

/** Returns the organization whose driver days an address shows. */
export function daysOwnerOf({ params }: Pick<Route, 'params'>): { kind: DaysOwner; id: string } {
  const { trucker_id, customer_id, branch_id = '' } = params;
  if (trucker_id) return { kind: 'trucker', id: trucker_id };

  return customer_id ? { kind: 'customer', id: customer_id } : { kind: 'broker', id: branch_id };
}
