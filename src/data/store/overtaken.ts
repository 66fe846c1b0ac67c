import type { ErrorObject } from '@core/errors/server-error';
import { isPresent } from '@lib/values/presence';

const OVERTAKEN = 'overtaken';

/** A transcript would bury what the message says. */
const LONGEST_SHOWN = 1000;

/** Said once, when a save would put the user's version in place of `theirs`, which they have not seen. */
export function overtakenError(theirs: unknown, wireKey = 'base'): ErrorObject {
  const isShort = typeof theirs === 'string' && isPresent(theirs) && theirs.length <= LONGEST_SHOWN;
  const advice = isShort
    ? `It now reads:\n“${theirs.trim()}”\nSave once more to put yours in its place.`
    : 'Open it again to see their change, or save once more to put yours in its place.';

  return {
    status: '409',
    code: OVERTAKEN,
    detail: `${wireKey} - Somebody else has changed this meanwhile. ${advice}`,
  };
}

export function isOvertaken({ code }: ErrorObject): boolean {
  return code === OVERTAKEN;
}
