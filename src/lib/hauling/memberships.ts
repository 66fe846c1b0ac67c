import type { Maybe } from '../values/presence';

interface OrganizationMember {
  organizationId?: Maybe<string>;
}

interface UserStanding {
  isAdmin?: Maybe<boolean>;
  brokerMemberships?: Maybe<readonly unknown[]>;
  truckerMemberships?: Maybe<readonly { kind?: Maybe<string> }[]>;
}

/** Pass memberships of one type only. A broker and a trucker can have the same id. */
export function isMemberOfOrganization(
  memberships: Maybe<readonly OrganizationMember[]>,
  organizationId: Maybe<string>,
): boolean {
  return (
    !!organizationId && !!memberships?.some((membership) => membership.organizationId === organizationId)
  );
}

export function isBrokerOrTruckerManager({
  isAdmin,
  brokerMemberships,
  truckerMemberships,
}: UserStanding): boolean {
  return !!(
    isAdmin ||
    brokerMemberships?.length ||
    truckerMemberships?.some(({ kind }) => kind === 'manager')
  );
}
