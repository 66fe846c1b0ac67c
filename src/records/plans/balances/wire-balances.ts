import { toDate } from '@lib/dates/instant';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import type { BalanceTransaction, BalanceTruck, MinuteBalance } from './minute-balances';

export interface WireBalance extends Readonly<
  Record<'demand' | 'practical_demand' | 'supply' | 'surplus' | 'practical_surplus', Numeric>
> {
  readonly at: string;
  readonly cost?: Numeric;
  readonly allow_negative_surplus?: boolean;
}

export type WireTransaction = Readonly<Record<'at' | 'truck_start_at' | 'truck_end_at', string | null>>;

export interface WireTruck {
  readonly start_at: string | null;
  readonly end_at: string | null;
  readonly cost_per_hour?: Numeric | null;
}

export interface ServerBalance extends MinuteBalance {
  readonly allowNegativeSurplus: boolean;
}

const amount = (value: unknown) => toNumber(value) ?? 0;

export function coerceBalance(point: WireBalance): ServerBalance {
  return {
    at: toDate(point.at),
    allowNegativeSurplus: !!point.allow_negative_surplus,
    demand: amount(point.demand),
    practicalDemand: amount(point.practical_demand),
    supply: amount(point.supply),
    surplus: amount(point.surplus),
    practicalSurplus: amount(point.practical_surplus),
    cost: amount(point.cost),
  };
}

/** Leaves out loads without a time. Otherwise, they would count as loads in 1970. */
export function coerceTransactions(loads: readonly WireTransaction[]): BalanceTransaction[] {
  return loads.flatMap(({ at, truck_start_at: start, truck_end_at: end }) =>
    at && start && end ? { at: toDate(at), truckStartAt: toDate(start), truckEndAt: toDate(end) } : [],
  );
}

export function coerceTrucks(trucks: readonly WireTruck[]): BalanceTruck[] {
  return trucks.flatMap(({ start_at: start, end_at: end, cost_per_hour: cost }) =>
    start && end ? { startAt: toDate(start), endAt: toDate(end), costPerHour: amount(cost) } : [],
  );
}
