import { formatQuantityIn } from '@lib/numbers/format-quantity';
import type { Maybe } from '@lib/values/presence';

/** "420 tons", or nothing before a plan's first load. */
export function deliveredQuantity(tons: Maybe<number>): string {
  return tons ? formatQuantityIn('ton', Math.round(tons)) : '';
}

/** The loads and hours so far go wherever their plan goes. */
export const HOW_TO_END_EARLY =
  'To end the day early instead, duplicate the plan for the remaining tons, then cancel the original’s shifts that have not begun, and complete it.';
