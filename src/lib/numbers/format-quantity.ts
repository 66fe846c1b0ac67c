import { joinPresent } from '../text/join';
import type { Maybe } from '../values/presence';
import { formatNumber } from './format-number';
import type { Numeric } from './parse-number';

const QUANTITY_FORMAT = '0,0.[00]';

/** Units whose abbreviation is a whole word, so it can be plural. */
const WORDS = ['ton', 'load'];

/** "1,250" or "12.5": at most two decimals, and none that are zero. */
export function formatQuantity(quantity: Maybe<Numeric>): string {
  return formatNumber(quantity, { format: QUANTITY_FORMAT });
}

/** "840 tons", "40 loads", "578 cy". */
export function formatQuantityIn(unit: Maybe<string>, quantity: Maybe<Numeric>): string {
  const text = formatQuantity(quantity);
  const isPlural = !!unit && text !== '1' && WORDS.includes(unit);

  return text && joinPresent([text, isPlural ? `${unit}s` : unit], ' ');
}
