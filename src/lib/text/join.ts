import { uniq } from '../lists/uniq';
import { isPresent, type Maybe } from '../values/presence';

type Part = Maybe<string | number>;

export function joinPresent(parts: readonly Part[], separator: string): string {
  return parts.filter(isPresent).join(separator);
}

/** The distinct present parts, joined by " | ". */
export function joinDistinct(...parts: Part[]): string {
  return joinPresent(uniq(parts), ' | ');
}
