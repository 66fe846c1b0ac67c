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

/**
 * Fails if an organization has just got an agreement of this name, because a colleague may have copied it too. Two copies would
 * price the same work twice. A second try goes through.
 */
export function expectNoNamesakes(
  rivals: RivalCheck,
  party: Party,
  { name, organizationIds }: { name: Maybe<string>; organizationIds: readonly Maybe<string>[] },
): Flow {
  const branch = `Broker|${party.use(NavHierarchy).branchId ?? ''}`;
  const [branchSide, otherSide] = party.isA('customer')
    ? (['seller', 'buyer'] as const)
    : (['buyer', 'seller'] as const);

  const isRecent = ({ createdAt }: RateAgreement) =>
    createdAt != null && party.use(Clock).now().getTime() - createdAt.getTime() < RECENT_MS;

  return rivals.run(
    function* () {
      if (!name) return [];

      return yield* party.use(QueryAll).perform('rate-agreement', {
        filter: { [branchSide]: branch, status: 'active', q: name },
        include: 'buyer,seller',
        only: (agreement) =>
          agreement.name === name &&
          isRecent(agreement) &&
          organizationIds.includes(agreement[`${otherSide}Id`]),
      });
    },
    (namesakes) => {
      const owners = namesakes.map((agreement) => agreement[otherSide]?.companyName);

      return `${joinPresent(owners, ', ')} got an agreement "${name ?? ''}" within the last day. Copy again to add a second one.`;
    },
  );
}
