import { roundTo } from '@lib/numbers/arithmetic';
import { toNumber, type Numeric } from '@lib/numbers/parse-number';
import { METERS_PER_MILE } from '@lib/units/distance';
import type { Maybe } from '@lib/values/presence';

/** Limits a distance in meters, such as a site's proximity, to a range in miles. */
export function limitNumber(
  meters: Maybe<Numeric>,
  [minMiles, maxMiles]: readonly [number, number] = [0.1, 2],
  { precision = 0 } = {},
): number | null {
  const number = toNumber(meters);
  if (number === null) return null;

  const raised = Math.max(number, minMiles * METERS_PER_MILE);
  const max = maxMiles * METERS_PER_MILE;
  return Math.round(raised) > max ? Math.floor(max) : roundTo(raised, precision);
}
