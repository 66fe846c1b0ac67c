import type { Maybe } from '../values/presence';

export type ErrorKind = 'default' | 'forbidden' | 'requirement' | 'resource-unavailable' | 'time-sheet';

const TELLTALES: [string, ErrorKind][] = [
  ['Resource must not overlap another active assignment', 'requirement'],
  ['Resource must not be unavailable', 'resource-unavailable'],
  ['must not overlap an existing time sheet for this subject', 'time-sheet'],
];

/** Returns the kind of explanation for a server error. The server sends no codes, so this searches its texts. */
export function errorKind(error: Maybe<{ status?: string; title?: string; detail?: string }>): ErrorKind {
  if (error?.status === '403') return 'forbidden';

  const texts = [error?.title, error?.detail];
  return TELLTALES.find(([phrase]) => texts.some((text) => text?.includes(phrase)))?.[1] ?? 'default';
}
