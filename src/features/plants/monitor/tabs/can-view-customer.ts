import { isMemberOfOrganization } from '@lib/hauling/memberships';
import type { Maybe } from '@lib/values/presence';
import type { SessionUser } from '@session/user/session-user';

/** Whether a job's customer can be opened. A plant's staff may only see its name. */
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
