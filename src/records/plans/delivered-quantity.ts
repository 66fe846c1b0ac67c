import { formatQuantityIn } from '@lib/numbers/format-quantity';
import type { Maybe } from '@lib/values/presence';

/** "420 tons", or nothing before a plan's first load. */
export function deliveredQuantity(tons: Maybe<number>): string {
  return tons ? formatQuantityIn('ton', Math.round(tons)) : '';
}
