import type { Maybe } from '@lib/values/presence';

/** "Main  Yard" gives "main-yard". */
export function slugify(text: Maybe<string>): string {
  return (text ?? '').replace(/\s+/g, '-').toLowerCase();
}
