import type { Membership } from '@records/memberships/membership';

type Membershiplike = Pick<Membership, 'kind' | 'organizationId' | 'recordSchema'>;

/**
 * Returns the trucker for which a member may drive. Managers do not count: they work in the office, and customers may call them.
 */
export function truckerDrivenFor({ kind, organizationId, recordSchema }: Membershiplike): string | null {
  return recordSchema.resource === 'trucker-membership' && kind !== 'manager' ? organizationId : null;
}
