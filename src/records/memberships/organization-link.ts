import type { LinkTarget } from '@core/router/link-target';
import { ORGANIZATION_PAGES, type OrganizationType } from '@session/navigation/perspectives';

interface Member {
  readonly brokerId: string | null;
  readonly organizationId: string | null;
}

export function organizationLink(type: OrganizationType, { brokerId, organizationId }: Member): LinkTarget {
  const { route, param } = ORGANIZATION_PAGES[type];
  return { to: route, params: { branch_id: brokerId ?? '', [param]: organizationId ?? '' } };
}
