import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';

interface Validity {
  issuedOn: Maybe<Day>;
  expiresOn: Maybe<Day>;
}

/** Whether a credential is valid on a day. The days of issue and expiry count, and a missing date means no limit. */
export function isActiveOn({ issuedOn, expiresOn }: Validity, on: Day): boolean {
  return (!issuedOn || on >= issuedOn) && (!expiresOn || on <= expiresOn);
}
