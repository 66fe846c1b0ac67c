import type { ErrorObject } from '@core/errors/server-error';
import { formatKey } from '@lib/labels/key-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { isPresent } from '@lib/values/presence';

const OVERTAKEN = 'overtaken';

/** A transcript would bury what the message says. */
const LONGEST_SHOWN = 1000;

/** Nothing for what has to be seen on the page, such as a time, whose zone only a screen knows. */
function textOf(theirs: unknown): string | undefined {
  if (typeof theirs === 'number') return formatNumber(theirs);
  if (typeof theirs !== 'string' || !isPresent(theirs) || theirs.length > LONGEST_SHOWN) return undefined;
  return /^[a-z]+(_[a-z]+)*$/.test(theirs) ? formatKey(theirs) : theirs.trim();
}

/** Said once, when a save would put the user's version in place of `theirs`, which they have not seen. */
export function overtakenError(theirs: unknown, wireKey = 'base'): ErrorObject {
  const text = textOf(theirs);
  const advice = text
    ? `It now reads:\n“${text}”\nSave once more to put yours in its place.`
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
