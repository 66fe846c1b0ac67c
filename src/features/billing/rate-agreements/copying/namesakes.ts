import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { RateAgreement } from '@records/rates/rate-agreement';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { RivalCheck } from '@ui/forms/rival-check';
import type { Party } from '../parties';

const RECENT_MS = 24 * 60 * 60_000;

const sidesFor = (party: Party) =>
  party.isA('customer') ? (['seller', 'buyer'] as const) : (['buyer', 'seller'] as const);

/** Returns the customer's or trucker's id. The other side of such an agreement is the branch. */
export const ownerIdOf = (party: Party, agreement: RateAgreement): Maybe<string> =>
  agreement[`${sidesFor(party)[1]}Id`];

/** Loads the active agreements of this name that the branch has with its customers, or with its truckers if the party is one. */
export function* loadNamesakes(party: Party, name: Maybe<string>): Flow<RateAgreement[]> {
  if (!name) return [];

  return yield* party.use(QueryAll).perform('rate-agreement', {
    filter: {
      [sidesFor(party)[0]]: `Broker|${party.use(NavHierarchy).branchId ?? ''}`,
      status: 'active',
      q: name,
    },
    include: 'buyer,seller',
    only: (agreement) => agreement.name === name,
  });
}

/**
 * Fails if an organization has just got an agreement of this name, because a colleague may have copied it too. Two copies would
 * price the same work twice. A second try goes through.
 */
export function expectNoNamesakes(
  rivals: RivalCheck,
  party: Party,
  { name, organizationIds }: { name: Maybe<string>; organizationIds: readonly Maybe<string>[] },
): Flow {
  const isRecent = ({ createdAt }: RateAgreement) =>
    createdAt != null && party.use(Clock).now().getTime() - createdAt.getTime() < RECENT_MS;

  return rivals.run(
    function* () {
      const namesakes = yield* loadNamesakes(party, name);

      return namesakes.filter(
        (agreement) => isRecent(agreement) && organizationIds.includes(ownerIdOf(party, agreement)),
      );
    },
    (namesakes) => {
      const owners = namesakes.map((agreement) => agreement[sidesFor(party)[1]]?.companyName);

      return `${joinPresent(owners, ', ')} got an agreement "${name ?? ''}" within the last day. Copy again to add a second one.`;
    },
  );
}
