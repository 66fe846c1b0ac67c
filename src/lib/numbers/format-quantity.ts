import { joinPresent } from '../text/join';
import type { Maybe } from '../values/presence';
import { formatNumber } from './format-number';
import type { Numeric } from './parse-number';

const QUANTITY_FORMAT = '0,0.[00]';

/** "1,250" or "12.5": at most two decimals, and none that are zero. */
export function formatQuantity(quantity: Maybe<Numeric>): string {
  return formatNumber(quantity, { format: QUANTITY_FORMAT });
}

/** "840 tons", "578 cy". Of the units' abbreviations only this one is a word, and takes a plural. */
export function formatQuantityIn(unit: Maybe<string>, quantity: Maybe<Numeric>): string {
  const text = formatQuantity(quantity);

  return text && joinPresent([text, unit === 'ton' && text !== '1' ? 'tons' : unit], ' ');
}
