import type { Owner } from '@core/services/owner';
import { SessionUser } from '@session/user/session-user';

/**
 * Returns the filter for the plans and shifts between which the user may move trucks. The branch moves them among all of its customers.
 * A customer's own people do so only among the plans of their customers, because the other trucks work for somebody else.
 */
export function workInReach(owner: Pick<Owner, 'use'>, branchId: string) {
  const { isMemberOfBranch, membershipOptions } = owner.use(SessionUser);
  const customerIds = membershipOptions.customerMemberships.map(({ organizationId }) => organizationId);

  return { broker: branchId, ...(!isMemberOfBranch && { customer: customerIds.join(',') }) };
}
