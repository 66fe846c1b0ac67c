import type { Maybe } from '../values/presence';

/** "(630) 555-0111" gives "6305550111". */
export function digitsOf(text: Maybe<string>): string {
  return text?.replaceAll(/\D/g, '') ?? '';
}
