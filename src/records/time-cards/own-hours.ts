import type { Owner } from '@core/services/owner';
import type { Maybe } from '@lib/values/presence';
import { FinancialRights } from '@session/rights/financial-rights';

interface PaidCard extends Pick<Owner, 'use'> {
  readonly totalHours: Maybe<number>;
  readonly totalCustomerHours: Maybe<number>;
}

/**
 * Returns the hours of a time card as the user's company is billed or paid for them. The customer and the trucker can have
 * different travel minutes.
 */
export function ownHours(card: PaidCard): Maybe<number> {
  return card.use(FinancialRights).canUserViewTruckerFinancials ? card.totalHours : card.totalCustomerHours;
}
