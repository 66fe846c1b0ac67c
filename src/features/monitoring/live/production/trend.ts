import { addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import { sumBy } from '@lib/numbers/statistics';

interface TimedLoad {
  at: Date;
  /** The plan's tons up to this load, including it. */
  tonsTotal: number;
}

export interface Trend {
  trendStartsAt: Date;
  minutesPerTon: number;
  /** Returns the tons that the trend reaches at a time. */
  getQuantity: (at: Date) => number;
  /** Returns the time at which the trend reaches some tons. */
  getTime: (tons: number) => Date;
}

/**
 * Fits a straight line to about the last two loads of each truck. Returns undefined if there are too few loads, or if they come
 * too slowly.
 */
export function trendOf(
  loads: readonly TimedLoad[],
  truckCount: number,
  { mostMinutesPerTon = Infinity } = {},
): Trend | undefined {
  const recent = loads.slice(-2 * truckCount);
  const [first, firstRecent] = [loads[0]?.at, recent[0]?.at];
  if (!first || !firstRecent || truckCount === 0 || loads.length <= truckCount) return undefined;

  const points = recent.map(({ at, tonsTotal }) => ({ x: tonsTotal, y: wholeMinutesBetween(first, at) }));
  const [x, y] = [sumBy(points, 'x'), sumBy(points, 'y')];
  const xy = sumBy(points, (point) => point.x * point.y);
  const xx = sumBy(points, (point) => point.x ** 2);

  const divisor = points.length * xx - x ** 2;
  const slope = (points.length * xy - x * y) / divisor;
  const intercept = (xx * y - x * xy) / divisor;
  if (!(slope > 0 && slope < mostMinutesPerTon)) return undefined;

  return {
    trendStartsAt: firstRecent,
    minutesPerTon: slope,
    getQuantity: (at) => (wholeMinutesBetween(first, at) - intercept) / slope,
    getTime: (tons) => addMinutes(first, slope * tons + intercept),
  };
}
