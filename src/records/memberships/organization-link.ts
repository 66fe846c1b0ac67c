import type { LinkTarget } from '@core/router/link-target';
import type { OrganizationType } from '../organizations/organization-types';

const PAGES = {
  broker: ['browse.branches.show', 'branch_id'],
  customer: ['browse.branches.show.customers.show', 'customer_id'],
  trucker: ['browse.branches.show.truckers.show', 'trucker_id'],
  developer: ['browse.branches.show.developers.show', 'developer_id'],
  'material-supplier': ['browse.branches.show.material-suppliers.show', 'material_supplier_id'],
} as const;

interface Member {
  readonly brokerId: string | null;
  readonly organizationId: string | null;
}

/** The page of a membership's organization. */
export function organizationLink(type: OrganizationType, { brokerId, organizationId }: Member): LinkTarget {
  const [to, param] = PAGES[type];
  return { to, params: { branch_id: brokerId ?? '', [param]: organizationId ?? '' } };
}
