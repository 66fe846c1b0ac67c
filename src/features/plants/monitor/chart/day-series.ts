import { sortByDate } from '@lib/dates/compare-dates';
import { startOfMinute, toDate, wholeMinutesBetween } from '@lib/dates/instant';
import { type HourlyRate, hourlyRates } from '@lib/hauling/hourly-rates';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import { mean } from '@lib/numbers/statistics';

/** A planned or hauled load, as the chart draws it. */
export interface DayLoad {
  at: Date;
  tons: number;
  isOutbound: boolean;
  materialTypeId: string | undefined;
}

export interface TotalPoint {
  x: Date;
  /** The tons of all loads up to this one, including it. */
  y: number;
}

const SMOOTHING_WINDOW = 20;

export function dayLoads<Item>(
  items: readonly Item[],
  read: (item: Item) => {
    at: Date | string | null | undefined;
    tons: Numeric | null | undefined;
    isOutbound: boolean;
    materialTypeId: string | number | null | undefined;
  },
): DayLoad[] {
  const loads = items.flatMap((item) => {
    const { at, tons, isOutbound, materialTypeId } = read(item);

    return at
      ? { at: toDate(at), tons: toNumber(tons) ?? 0, isOutbound, materialTypeId: materialTypeId?.toString() }
      : [];
  });

  return sortByDate(loads, 'at');
}

export function runningTotals(loads: readonly DayLoad[]): TotalPoint[] {
  let total = 0;

  return loads.map(({ at, tons }) => ({ x: at, y: (total += tons) }));
}

export function productionRates(loads: readonly DayLoad[]): HourlyRate[] {
  return hourlyRates(loads.map(({ at, tons }) => ({ transactionAt: at, tons })));
}

/** Returns how often a truck came around the time of each load: half the minutes from the load before it to the load after it. */
export function truckFrequencies(loads: readonly DayLoad[]): TotalPoint[] {
  return loads.flatMap(({ at }, index) => {
    const [before, after] = [loads[index - 1], loads[index + 1]];

    return before && after ? { x: startOfMinute(at), y: wholeMinutesBetween(before.at, after.at) / 2 } : [];
  });
}

/** Replaces each value with the average of its neighbours, so that one late truck does not make a spike. */
export function smoothed(points: readonly TotalPoint[]): TotalPoint[] {
  const reach = Math.floor(SMOOTHING_WINDOW / 2);

  return points.map(({ x }, index) => ({
    x,
    y: mean(points.slice(Math.max(0, index - reach), index + reach + 1).map(({ y }) => y)) ?? 0,
  }));
}

/** Returns a line's value at a time. Before its first point and after its last, it is 0. */
export function valueAt(points: readonly TotalPoint[], time: Date): number {
  const next = points.findIndex(({ x }) => x >= time);
  const [before, after] = [points[next - 1], points[next]];
  if (!before || !after) return 0;

  const span = wholeMinutesBetween(before.x, after.x);
  return span ? after.y + ((after.y - before.y) / span) * wholeMinutesBetween(after.x, time) : after.y;
}

/** Returns the tons of all loads up to a time. */
export function totalAt(points: readonly TotalPoint[], time: Date): number {
  return points.findLast(({ x }) => x <= time)?.y ?? 0;
}
