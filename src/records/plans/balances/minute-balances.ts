import { addMinutes, type Instant, MS_PER_MINUTE, toMillis, wholeMinutesBetween } from '@lib/dates/instant';
import { groupToMap } from '@lib/lists/group-by';
import { range } from '@lib/lists/range';
import { sortBy } from '@lib/lists/sort-by';
import { maxAtLeastZero, sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

/** A load, with the time for which it needs a truck. */
export interface BalanceTransaction {
  readonly at: Instant;
  readonly truckStartAt: Instant;
  readonly truckEndAt: Instant;
}

export interface BalanceTruck {
  readonly startAt: Instant;
  readonly endAt: Instant;
  readonly costPerHour: number;
}

/** The trucks at one minute: how many there are, and how many are needed. */
export interface MinuteBalance {
  readonly at: Date;
  readonly demand: number;
  readonly supply: number;
  /** The demand, but without short dips, because nobody sends a truck home for an hour. */
  readonly practicalDemand: number;
  readonly surplus: number;
  readonly practicalSurplus: number;
  readonly cost: number;
}

const DEFAULT_LOOK_AHEAD_MINUTES = 120;

export function computeMinuteBalances(
  transactions: readonly BalanceTransaction[],
  trucks: readonly BalanceTruck[],
  { startAt, endAt }: { startAt: Instant; endAt: Instant },
  minInterstitialShiftMinutes?: Maybe<number>,
): MinuteBalance[] {
  const spanMinutes = wholeMinutesBetween(startAt, endAt);
  const loads = transactions.map((load) => coversMinute(load.truckStartAt, load.truckEndAt));
  const shifts = trucks.map((truck) => ({
    covers: coversMinute(truck.startAt, truck.endAt),
    cost: truck.costPerHour / 60,
  }));

  const times = range(0, spanMinutes).map((offset) => addMinutes(startAt, offset));
  const demands = times.map(minuteOf).map((minute) => loads.filter((covers) => covers(minute)).length);
  const windowLength = spanMinutes && loads.length ? Math.ceil(spanMinutes / loads.length) : 1;
  const practicalDemands = smoothDemands(
    demands,
    windowLength,
    minInterstitialShiftMinutes || DEFAULT_LOOK_AHEAD_MINUTES,
  );

  return times.map((at, index) => {
    const present = shifts.filter(({ covers }) => covers(minuteOf(at)));
    const [supply, demand, practicalDemand] = [
      present.length,
      demands[index] ?? 0,
      practicalDemands[index] ?? 0,
    ];

    return {
      at,
      demand,
      supply,
      practicalDemand,
      surplus: supply - demand,
      practicalSurplus: supply - practicalDemand,
      cost: sumBy(present, 'cost'),
    };
  });
}

/** Fills short dips in the demand. If the demand rises again within `lookAhead` minutes, the trucks are kept. */
export function smoothDemands(demands: readonly number[], windowLength: number, lookAhead: number): number[] {
  const usual = demands.map((_, index) => smallestMode(demands.slice(index, index + windowLength)));
  let held = 0;

  return usual.map((need, index) => {
    const coming = usual.slice(index + 1, index + lookAhead);
    held = Math.min(Math.max(held, need), coming.length > 0 ? maxAtLeastZero(coming) : need);
    return held;
  });
}

function smallestMode(values: readonly number[]): number {
  const groups = [...groupToMap(values, (value) => value)];

  return (
    sortBy(
      groups,
      ([, group]) => -group.length,
      ([value]) => value,
    )[0]?.[0] ?? 0
  );
}

function minuteOf(instant: Instant): number {
  return Math.floor(toMillis(instant) / MS_PER_MINUTE);
}

function coversMinute(start: Instant, end: Instant): (minute: number) => boolean {
  const [first, last] = [minuteOf(start), minuteOf(end)];

  return (minute) => first <= minute && minute <= last;
}
