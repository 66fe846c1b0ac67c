import { truckerDrivenFor } from '@features/people/memberships/trucker-driven-for';
import { isMemberOfOrganization } from '@lib/hauling/memberships';
import type { User } from '@records/users/user';
import type { SessionUser } from '@session/user/session-user';

/** How the viewer may reach somebody whose own pages are open. Each of a driver's truckers can call them. */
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
