import { uniq } from '../lists/uniq';
import { isPresent, type Maybe } from '../values/presence';

/** False is left out, so you can write `isLate && 'late'`. */
type Part = Maybe<string | number> | false;

/** Joins texts, and leaves out missing ones. A template would write "null" for those. */
export function joinPresent(parts: readonly Part[], separator = ' '): string {
  return parts.filter((part) => part !== false && isPresent(part)).join(separator);
}

/** Joins different texts with " | ". Missing and repeated texts are left out. */
export function joinDistinct(...parts: Part[]): string {
  return joinPresent(uniq(parts), ' | ');
}
