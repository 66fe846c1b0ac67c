import type { RouteMember } from '@core/router/route-member';
import type { RecordOf } from '@core/store/record-types';
import type { Maybe } from '@lib/values/presence';
import { BRANCH, ORGANIZATION_PAGES, organizationAround } from '@session/navigation/perspectives';

/** An organization that can have meetings, an open door and praises. */
export interface Company {
  type: 'broker' | 'customer' | 'trucker';
  id: string;
}

export function isCompany(type: Maybe<string>): type is Company['type'] {
  return type === 'broker' || type === 'customer' || type === 'trucker';
}

export function companyOf(route: RouteMember): Company {
  return organizationAround(route, 'customer', 'trucker');
}

/**
 * Returns the organization that the meeting belongs to. The address may name another one, because attendees from outside a customer
 * or a trucker see its meeting on the branch's page.
 */
export function companyOfMeeting(meeting: RecordOf<'meeting'>, route: RouteMember): Company {
  const { organizationModelName: type, organizationId: id } = meeting;
  return isCompany(type) && id ? { type, id } : companyOf(route);
}

/** Returns the values that make a new record belong to the organization. */
export function ownedBy({ type, id }: Company) {
  return { organizationModelName: type, organizationId: id };
}

/** Returns the organization's page. Undefined if its kind has none, or if it has no branch. */
export function companyPage(organization: Maybe<RecordOf<'organization'>>) {
  if (organization?.isA('broker')) return { route: BRANCH, params: { branch_id: organization.id } } as const;
  if (!organization?.isA('customer') && !organization?.isA('trucker')) return undefined;
  if (!organization.brokerId) return undefined;

  const type = organization.isA('customer') ? 'customer' : 'trucker';

  return {
    route: ORGANIZATION_PAGES[type].route,
    params: { branch_id: organization.brokerId, [`${type}_id`]: organization.id },
  } as const;
}
