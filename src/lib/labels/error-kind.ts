import type { Maybe } from '../values/presence';

export type ErrorKind = 'default' | 'forbidden' | 'requirement' | 'resource-unavailable' | 'time-sheet';

const TELLTALES: [string, ErrorKind][] = [
  ['Resource must not overlap another active assignment', 'requirement'],
  ['Resource must not be unavailable', 'resource-unavailable'],
  ['must not overlap an existing time sheet for this subject', 'time-sheet'],
];

/** Which explanation a server error gets. The server has no codes for these, so its words are searched. */
export function errorKind(error: Maybe<{ status?: string; title?: string; detail?: string }>): ErrorKind {
  if (error?.status === '403') return 'forbidden';

  const texts = [error?.title, error?.detail];
  return TELLTALES.find(([phrase]) => texts.some((text) => text?.includes(phrase)))?.[1] ?? 'default';
}
