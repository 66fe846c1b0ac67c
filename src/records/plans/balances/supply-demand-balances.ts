import { earliest, latest } from '@lib/dates/compare-dates';
import { MINUTES_PER_DAY, wholeMinutesBetween } from '@lib/dates/instant';
import { mean, sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import {
  type BalanceTransaction,
  type BalanceTruck,
  computeMinuteBalances,
  type MinuteBalance,
} from './minute-balances';

/** A balance has an entry for each minute. Without this limit, one wrong date could make millions. */
const LONGEST_SPAN_MINUTES = 7 * MINUTES_PER_DAY;

export interface BalanceInputs {
  transactions?: readonly BalanceTransaction[];
  plannedTransactions?: readonly BalanceTransaction[];
  trucks?: readonly BalanceTruck[];
  plannedTrucks?: readonly BalanceTruck[];
  /** Balances that the server has calculated already. They replace our own calculation. */
  balances?: readonly MinuteBalance[];
  plannedBalances?: readonly MinuteBalance[];
  minInterstitialShiftMinutes?: Maybe<number>;
}

/**
 * Compares the trucks of a day with those that were needed, both as planned and as it went. Sums are truck-minutes, and
 * percentages are fractions of 1.
 */
export function supplyDemandBalances(inputs: BalanceInputs) {
  const { transactions = [], plannedTransactions = [], trucks = [], plannedTrucks = [] } = inputs;
  const times = [
    ...[...transactions, ...plannedTransactions].flatMap((load) => [
      load.at,
      load.truckStartAt,
      load.truckEndAt,
    ]),
    ...trucks.flatMap((truck) => [truck.startAt, truck.endAt]),
  ];
  const [startAt, endAt] = [earliest(times), latest(times)];

  const compute = (loads: readonly BalanceTransaction[], fleet: readonly BalanceTruck[]) =>
    startAt && endAt && wholeMinutesBetween(startAt, endAt) <= LONGEST_SPAN_MINUTES
      ? computeMinuteBalances(loads, fleet, { startAt, endAt }, inputs.minInterstitialShiftMinutes)
      : [];
  const balances = inputs.balances ?? compute(transactions, trucks);
  const plannedBalances = inputs.plannedBalances ?? compute(plannedTransactions, plannedTrucks);

  return {
    startAt,
    endAt,
    balances,
    plannedBalances,
    ...actualFigures(balances),
    ...plannedFigures(plannedBalances),
  };
}

function actualFigures(balances: readonly MinuteBalance[]) {
  const [supply, demand, cost] = [
    sumBy(balances, 'supply'),
    sumBy(balances, 'demand'),
    sumBy(balances, 'cost'),
  ];
  const [surplus, practicalSurplus] = [sumBy(balances, 'surplus'), sumBy(balances, 'practicalSurplus')];
  const surplusPct = supply > 0 ? surplus / supply : null;
  const practicalSurplusPct = supply > 0 ? practicalSurplus / supply : null;

  return {
    supply,
    demand,
    cost,
    surplus,
    surplusPct,
    practicalSurplus,
    practicalSurplusPct,
    practicalDemand: sumBy(balances, 'practicalDemand'),
    surplusCost: (surplusPct ?? 0) * cost,
    practicalSurplusCost: (practicalSurplusPct ?? 0) * cost,
    averagePracticalSurplus: mean(balances.map((minute) => minute.practicalSurplus)),
    averageActualTrucks: mean(balances.map((minute) => minute.supply)),
    isInvalid: demand === 0,
  };
}

function plannedFigures(balances: readonly MinuteBalance[]) {
  const rampUpPoints: MinuteBalance[] = [];
  for (const minute of balances) {
    if (minute.demand > (rampUpPoints.at(-1)?.demand ?? -Infinity)) rampUpPoints.push(minute);
  }

  return {
    rampUpPoints,
    plannedSupply: sumBy(balances, 'supply'),
    plannedDemand: sumBy(balances, 'demand'),
    averagePlannedPracticalSurplus: mean(balances.map((minute) => minute.practicalSurplus)),
    averagePlannedTrucks: mean(balances.map((minute) => minute.practicalDemand)),
  };
}
