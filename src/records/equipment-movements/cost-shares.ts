import { roundTo } from '@lib/numbers/arithmetic';
import { sum } from '@lib/numbers/statistics';

/** Rounding to six decimals hides errors such as 0.1 + 0.2 = 0.30000000000000004. */
const DECIMALS = 6;

export interface CostShare {
  customer_id: string;
  /** A fraction of 1, despite its name. */
  percentage: string;
}

export function totalOfShares(shares: readonly CostShare[]): number {
  return roundTo(sum(shares.map(({ percentage }) => Number(percentage))), DECIMALS);
}

/** Whether the shares make up the whole cost, and each is between 0 and 1. */
export function sharesAddUp(shares: readonly CostShare[]): boolean {
  return totalOfShares(shares) === 1 && shares.every(isPossible);
}

export function isPossible({ percentage }: CostShare): boolean {
  return Number(percentage) >= 0 && Number(percentage) <= 1;
}

/** Sets a customer's share to the percentage that the user has typed. If there are two customers, the other one gets the rest. */
export function withEnteredShare(
  shares: readonly CostShare[],
  customerId: string,
  entered: string,
): readonly CostShare[] {
  const fraction = Number.parseInt(entered, 10) / 100;
  if (Number.isNaN(fraction)) return shares;

  return shares.map((share) => {
    if (share.customer_id === customerId) return { ...share, percentage: String(fraction) };
    return shares.length === 2 ? { ...share, percentage: restOf(fraction) } : share;
  });
}

/** Adds a customer, with the share that the others leave. */
export function withCustomer(shares: readonly CostShare[], customerId: string): readonly CostShare[] {
  return [...shares, { customer_id: customerId, percentage: restOf(totalOfShares(shares)) }];
}

function restOf(fraction: number): string {
  return String(roundTo(1 - fraction, DECIMALS));
}
