import type { Behaviour } from '@core/router/behaviour';
import type { Route } from '@core/router/route';
import {
  requireBranchMember,
  requireCustomerManager,
  requireTruckerManagerForPage,
} from '@session/guards/guards';
import { CUSTOMER } from '@session/navigation/perspectives';

export type DaysOwner = 'broker' | 'customer' | 'trucker';

/** Whose driver days an address shows. */
export function daysOwnerOf({ params }: Pick<Route, 'params'>): { kind: DaysOwner; id: string } {
  const { trucker_id, customer_id, branch_id = '' } = params;
  if (trucker_id) return { kind: 'trucker', id: trucker_id };

  return customer_id ? { kind: 'customer', id: customer_id } : { kind: 'broker', id: branch_id };
}

/** The branch's members, and on the pages of a customer or a trucker its managers. */
export function requireDaysAccess(): Behaviour {
  const guards: Record<DaysOwner, Behaviour> = {
    broker: requireBranchMember(),
    customer: requireCustomerManager({ holdsTransition: true, fallbackRoute: CUSTOMER }),
    trucker: requireTruckerManagerForPage(),
  };

  return {
    beforeModel: (route, transition) => guards[daysOwnerOf(route).kind].beforeModel?.(route, transition),
  };
}
