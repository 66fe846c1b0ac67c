import { isMemberOfOrganization } from '@lib/hauling/memberships';
import type { Maybe } from '@lib/values/presence';
import type { SessionUser } from '@session/user/session-user';

/** Whether the user can open the page of a job's customer. A plant's staff see only its name. */
export function canViewCustomer(
  { isAdmin, membershipOptions }: Pick<SessionUser, 'isAdmin' | 'membershipOptions'>,
  customer: Maybe<{ id: string; brokerId: Maybe<string> }>,
): boolean {
  if (!customer) return false;

  return (
    isAdmin ||
    isMemberOfOrganization(membershipOptions.customerMemberships, customer.id) ||
    isMemberOfOrganization(membershipOptions.brokerMemberships, customer.brokerId)
  );
}
