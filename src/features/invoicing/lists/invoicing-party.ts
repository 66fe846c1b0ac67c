import type { RouteMember } from '@core/router/route-member';
import { referenceTo } from '@data/server/reference-to';
import type { Store } from '@data/store/store';
import { ORGANIZATION_PAGES, organizationAround } from '@session/navigation/perspectives';

export type PartyType = 'broker' | 'customer' | 'trucker';

/** The organization whose invoices a screen shows. */
export interface Party {
  type: PartyType;
  id: string;
  /** "Broker|1" */
  reference: string;
  /** The route of its own page. */
  root: (typeof ORGANIZATION_PAGES)[PartyType]['route'];
}

export function partyOf(route: RouteMember): Party {
  const party = organizationAround(route, 'customer', 'trucker');

  return { ...party, reference: referenceTo(party), root: ORGANIZATION_PAGES[party.type].route };
}

/**
 * Returns "the accounting of Tri-Cities Paving". Name the company, because a branch's staff also batches invoices on its customers'
 * pages. These batches go to the customer's accounting, not to that of the branch.
 */
export function accountingOf({ type, id }: Party, store: Store): string {
  return `the accounting of ${store.peek(type, id)?.companyName ?? 'this company'}`;
}
