import { formatPhoneNumber } from '@lib/text/format-phone-number';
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

  return memberships.filter(({ title, user }) =>
    [
      user?.name,
      user?.emailAddress,
      user?.mobileNumber,
      formatPhoneNumber(user?.mobileNumber ?? ''),
      title,
    ].some((value) => containsText(value, text)),
  );
}
