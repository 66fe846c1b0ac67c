import { addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import { sumBy } from '@lib/numbers/statistics';

interface Load {
  at: Date;
  /** What the plan had hauled with this load. */
  tonsTotal: number;
}

export interface Trend {
  trendStartsAt: Date;
  minutesPerTon: number;
  /** The tons that the trend reaches by a time. */
  getQuantity: (at: Date) => number;
  /** When the trend reaches these tons. */
  getTime: (tons: number) => Date;
}

/** A line through the last two loads of each truck. None while there are too few, or when it makes no sense. */
export function productionRateTrend(loads: readonly Load[], truckCount: number): Trend | undefined {
  const [first] = loads;
  const recent = loads.slice(-2 * truckCount);
  const [start] = recent;
  if (!first || !start || loads.length < 2 || truckCount === 0 || loads.length < truckCount + 1)
    return undefined;

  const points = recent.map(({ at, tonsTotal }) => ({ x: tonsTotal, y: wholeMinutesBetween(first.at, at) }));
  const [x, y] = [sumBy(points, 'x'), sumBy(points, 'y')];
  const xy = sumBy(points, (point) => point.x * point.y);
  const xx = sumBy(points, (point) => point.x ** 2);

  const divisor = points.length * xx - x ** 2;
  const slope = (points.length * xy - x * y) / divisor;
  const intercept = (xx * y - x * xy) / divisor;
  if (!(slope > 0 && slope < 1)) return undefined;

  return {
    trendStartsAt: start.at,
    minutesPerTon: slope,
    getQuantity: (at) => (wholeMinutesBetween(first.at, at) - intercept) / slope,
    getTime: (tons) => addMinutes(first.at, slope * tons + intercept),
  };
}
