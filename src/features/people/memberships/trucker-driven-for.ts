import type { Membership } from '@records/memberships/membership';

type Membershiplike = Pick<Membership, 'kind' | 'organizationId' | 'recordSchema'>;

/**
 * Returns the trucker that a member may drive for. Managers are left out: they are the trucker's office, and customers may call
 * them.
 */
export function truckerDrivenFor({ kind, organizationId, recordSchema }: Membershiplike): string | null {
  return recordSchema.resource === 'trucker-membership' && kind !== 'manager' ? organizationId : null;
}
