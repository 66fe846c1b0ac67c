import type { RecordOf } from '@core/store/record-types';
import { uniq } from '@lib/lists/uniq';

type Broker = RecordOf<'broker'>;
type Language = RecordOf<'language'>;
type Membership = RecordOf<'membership'>;
type Organization = NonNullable<Membership['organization']>;

/** A membership of a user who has chosen a language. */
export interface LanguageLineItem {
  language: Language;
  broker: Broker;
  /** Undefined if the user is a member of the branch itself. */
  organization: Organization | undefined;
}

/** Lists the memberships of the users who have chosen a language. A user with three memberships has three entries. */
export function languageLineItems(userLanguages: readonly RecordOf<'user-language'>[]): LanguageLineItem[] {
  return userLanguages.flatMap(({ language, user }) =>
    (user?.memberships ?? []).flatMap((membership) => {
      const { organization } = membership;
      const broker = branchOf(membership);
      if (!language || !broker) return [];

      return {
        language,
        broker,
        organization: organization?.isA('broker') ? undefined : (organization ?? undefined),
      };
    }),
  );
}

/** Returns the branch to which a membership belongs. */
function branchOf({ organization, broker }: Membership): Broker | null {
  if (organization?.isA('broker')) return organization;

  const owner =
    organization?.isA('customer') ||
    organization?.isA('trucker') ||
    organization?.isA('developer') ||
    organization?.isA('material-supplier')
      ? organization.broker
      : null;

  return owner ?? broker;
}

/** Returns the languages that occur, each once. */
export function languagesOf(items: readonly LanguageLineItem[]): Language[] {
  return uniq(items.map(({ language }) => language));
}
