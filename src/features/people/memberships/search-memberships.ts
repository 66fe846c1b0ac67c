import { digitsOf } from '@lib/text/digits-of';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';

interface Searchable {
  title: Maybe<string>;
  user: Record<'name' | 'emailAddress' | 'mobileNumber', Maybe<string>> | null;
}

export function searchMemberships<Item extends Searchable>(
  memberships: readonly Item[],
  text: string,
): readonly Item[] {
  if (!text) return memberships;

  // "630-555-0110" and "(630) 555 0110" find "+16305550110".
  const digits = /[a-z]/i.test(text) ? '' : digitsOf(text);

  return memberships.filter(
    ({ title, user }) =>
      [user?.name, user?.emailAddress, title].some((value) => containsText(value, text)) ||
      (digits && digitsOf(user?.mobileNumber).includes(digits)),
  );
}
