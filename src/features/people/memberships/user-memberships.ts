import type { App } from '@core/services/app';
import { QueryAll } from '@data/loading/query-all';
import type { Membership } from '@records/memberships/membership';
import { ORGANIZATION_TYPES } from '@session/navigation/perspectives';
import type { SessionUser } from '@session/user/session-user';

export function loadUserMemberships(app: App, userId: string) {
  return app.use(QueryAll).perform('membership', {
    filter: { user: userId },
    include: 'organization,user',
    only: (membership) => membership.userId === userId,
  });
}

/** Returns the branch to which the membership's organization belongs. For a branch, this is the branch itself. */
export function branchIdOf({
  organization,
  organizationId,
  organizationModelName,
}: Membership): string | null {
  if (organizationModelName === 'broker') return organizationId;

  const brokerId = organization && 'brokerId' in organization ? organization.brokerId : null;
  return typeof brokerId === 'string' ? brokerId : null;
}

/** Returns true if the user may see this membership. They must belong to the same organization, or to its branch. */
export function isVisibleTo(
  { isAdmin, userId, membershipOptions }: SessionUser,
  membership: Membership,
): boolean {
  if (isAdmin || membership.userId === userId) return true;

  // Compares only organizations of the same kind, because customer 1 and trucker 1 are two companies.
  const type = ORGANIZATION_TYPES.find((name) => name === membership.organizationModelName);
  const ofSameKind = (type && membershipOptions.value?.[type]) ?? [];

  return (
    ofSameKind.some(({ organizationId }) => organizationId === membership.organizationId) ||
    membershipOptions.isMemberOfBroker(branchIdOf(membership))
  );
}
