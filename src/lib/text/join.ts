import { uniq } from '../lists/uniq';
import { isPresent, type Maybe } from '../values/presence';

/** False is left out, so that a part can be written `isLate && 'late'`. */
type Part = Maybe<string | number> | false;

/** Leaves out what is missing: a label written as a template would say "null". */
export function joinPresent(parts: readonly Part[], separator = ' '): string {
  return parts.filter((part) => part !== false && isPresent(part)).join(separator);
}

/** The distinct present parts, joined by " | ". */
export function joinDistinct(...parts: Part[]): string {
  return joinPresent(uniq(parts), ' | ');
}
