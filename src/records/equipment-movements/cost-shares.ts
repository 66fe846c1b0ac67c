import { roundTo } from '@lib/numbers/arithmetic';
import { sum } from '@lib/numbers/statistics';

/** Enough for any share that is entered, and few enough to hide floating-point noise. */
const DECIMALS = 6;

export interface CostShare {
  customer_id: string;
  /** A fraction of 1, despite its name. */
  percentage: string;
}

export function totalOfShares(shares: readonly CostShare[]): number {
  return roundTo(sum(shares.map(({ percentage }) => Number(percentage))), DECIMALS);
}

/** The whole cost, with no share below nothing or above everything. */
export function sharesAddUp(shares: readonly CostShare[]): boolean {
  return totalOfShares(shares) === 1 && shares.every(isPossible);
}

export function isPossible({ percentage }: CostShare): boolean {
  return Number(percentage) >= 0 && Number(percentage) <= 1;
}

/** Takes the whole percent of what was typed. Of exactly two customers, the other gets the rest. */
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

/** A customer who joins the split gets what is left. */
export function withCustomer(shares: readonly CostShare[], customerId: string): readonly CostShare[] {
  return [...shares, { customer_id: customerId, percentage: restOf(totalOfShares(shares)) }];
}

function restOf(fraction: number): string {
  return String(roundTo(1 - fraction, DECIMALS));
}
