import type { Membership } from '@records/memberships/membership';

type Membershiplike = Pick<Membership, 'kind' | 'organizationId' | 'recordSchema'>;

/** The trucker for which a member may drive. Its managers are its office, whom its customers may call. */
export function truckerDrivenFor({ kind, organizationId, recordSchema }: Membershiplike): string | null {
  return recordSchema.resource === 'trucker-membership' && kind !== 'manager' ? organizationId : null;
}
