import type { Maybe } from '../values/presence';
import { formatNumber } from './format-number';
import type { Numeric } from './parse-number';

const QUANTITY_FORMAT = '0,0.[00]';

/** "1,250" or "12.5": at most two decimals, and none that are zero. */
export function formatQuantity(quantity: Maybe<Numeric>): string {
  return formatNumber(quantity, { format: QUANTITY_FORMAT });
}
