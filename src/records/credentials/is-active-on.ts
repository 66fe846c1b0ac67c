import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';

interface Validity {
  issuedOn: Maybe<Day>;
  expiresOn: Maybe<Day>;
}

/** Both ends count, and a missing one is open. */
export function isActiveOn({ issuedOn, expiresOn }: Validity, on: Day): boolean {
  return (!issuedOn || on >= issuedOn) && (!expiresOn || on <= expiresOn);
}
