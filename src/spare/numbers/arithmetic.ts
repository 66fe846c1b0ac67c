import { toNumber, type Numeric } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';

/** Returns the change between two values in whole percent, or null if there is nothing to compare with. Ignores decimals. */
export function percentChange(newValue: Maybe<Numeric>, oldValue: Maybe<Numeric>): number | null {
  const now = Number.parseInt(String(newValue), 10);
  const before = Number.parseInt(String(oldValue), 10);
  return toNumber(Math.round((100 * (now - before)) / before));
}
