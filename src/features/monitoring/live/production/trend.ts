import { addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import { sumBy } from '@lib/numbers/statistics';

export interface Trend {
  trendStartsAt: Date;
  getQuantity: (at: Date) => number;
  getTime: (quantity: number) => Date;
}

/** The least-squares line through the last two rounds of loads. */
export function trendOf(
  loads: readonly { transactionAt: Date; tonsTotal: number }[],
  truckCount: number,
): Trend | undefined {
  const recent = loads.slice(-2 * truckCount);
  const [first, firstRecent] = [loads[0]?.transactionAt, recent[0]?.transactionAt];
  if (!first || !firstRecent || truckCount === 0 || loads.length <= truckCount) return undefined;

  const points = recent.map((load) => ({
    q: load.tonsTotal,
    m: wholeMinutesBetween(first, load.transactionAt),
  }));
  const [sq, sm] = [sumBy(points, 'q'), sumBy(points, 'm')];
  const [sqm, sqq] = [sumBy(points, ({ q, m }) => q * m), sumBy(points, ({ q }) => q * q)];
  const divisor = points.length * sqq - sq * sq;
  const slope = (points.length * sqm - sq * sm) / divisor;
  const intercept = (sqq * sm - sq * sqm) / divisor;
  if (!Number.isFinite(slope) || slope <= 0) return undefined;

  return {
    trendStartsAt: firstRecent,
    getQuantity: (at) => (wholeMinutesBetween(first, at) - intercept) / slope,
    getTime: (quantity) => addMinutes(first, slope * quantity + intercept),
  };
}
