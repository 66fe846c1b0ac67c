import { lookUp } from '@lib/values/objects';
import { MISSING, isPresent, type Maybe } from '@lib/values/presence';

const STAR_RATING_LABELS = {
  '1': '1 star',
  '1,2': '2 stars and below',
  '1,2,3': '3 stars and below',
  '1,2,3,4': '4 stars and below',
  '5': '5 stars',
};

/** Turns any value into text, for change logs and other places that show raw data. */
export function formatValue(value: unknown, placeholder = MISSING): string {
  if (value == null) return placeholder;
  return typeof value === 'string' ? value : JSON.stringify(value);
}

export function shortAddress(address: Maybe<string>, fallback = ''): string {
  return isPresent(address) && address !== 'null' ? address.replace(/, USA$/, '') : fallback;
}

/** Takes the value of a rating filter, such as "1,2". */
export function starRatingLabel(ratings: string): string {
  return lookUp(STAR_RATING_LABELS, ratings) ?? ratings;
}

export function tenderKind(kind: string): string {
  return kind === 'broker-tender' || kind === 'customer-tender' ? 'tender' : kind;
}
