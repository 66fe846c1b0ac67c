import { truckerDrivenFor } from '@features/people/memberships/trucker-driven-for';
import { isMemberOfOrganization } from '@lib/hauling/memberships';
import type { User } from '@records/users/user';
import type { SessionUser } from '@session/user/session-user';

/** Returns the address and number of a user, if the viewer may see them. For a driver, one of their truckers must allow it. */
export function contactsOfUser(viewer: SessionUser, user: User): ReturnType<SessionUser['contactsOf']> {
  const { truckerMemberships } = viewer.membershipOptions;
  const driving = user.memberships.filter(truckerDrivenFor);
  const trucker =
    driving.find(({ organizationId }) => isMemberOfOrganization(truckerMemberships, organizationId)) ??
    driving[0];
  const organization = trucker?.organization;
  const mayAnyoneCall =
    organization?.isA('trucker') && organization.broker?.canCustomersSeeDriverContactInformation;

  return viewer.contactsOf(user, mayAnyoneCall ? null : trucker?.organizationId);
}
