import { lookUp } from '../values/objects';
import { MISSING, compact, isPresent, type Maybe } from '../values/presence';

type Device = Partial<Record<'name' | 'manufacturer' | 'model' | 'platform' | 'version', Maybe<string>>>;

const STAR_RATING_LABELS = {
  '1': '1 star',
  '1,2': '2 stars and below',
  '1,2,3': '3 stars and below',
  '1,2,3,4': '4 stars and below',
  '5': '5 stars',
};

/**
 * Any value as text, for change logs and other places that show raw data.
 * @public
 */
export function formatValue(value: unknown, placeholder = MISSING): string {
  if (value == null) return placeholder;
  return typeof value === 'string' ? value : JSON.stringify(value);
}

/** With `showInherits`, a setting that is neither on nor off reads "Inherits". */
export function yesNo(value: unknown, { showInherits = false } = {}): 'Yes' | 'No' | 'Inherits' {
  if (value === true) return 'Yes';
  return showInherits && value !== false ? 'Inherits' : 'No';
}

/** @public */
export function shortAddress(address: Maybe<string>, fallback = ''): string {
  return isPresent(address) && address !== 'null' ? address.replace(/, USA$/, '') : fallback;
}

export function deviceDescription(device: Maybe<Device>): string {
  if (!device) return '';

  const { name, manufacturer, model, platform, version } = device;
  return compact([name, manufacturer, model, 'running', platform, version]).join(' ');
}

/**
 * Takes the value of a rating filter, such as "1,2".
 * @public
 */
export function starRatingLabel(ratings: string): string {
  return lookUp(STAR_RATING_LABELS, ratings) ?? ratings;
}

/** The legs of a round trip. */
export function directionLabel(index: number): 'to' | 'from' | undefined {
  return (['to', 'from'] as const)[index];
}

/** @public */
export function tenderKind(kind: string): string {
  return kind === 'broker-tender' || kind === 'customer-tender' ? 'tender' : kind;
}
