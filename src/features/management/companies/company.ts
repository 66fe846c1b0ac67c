import type { RouteMember } from '@core/router/route-member';
import type { RecordOf } from '@core/store/record-types';
import type { Maybe } from '@lib/values/presence';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

/** The kinds of organization that hold meetings and have an open door and praises, and where their pages lie. */
export const COMPANY_ROUTES = { broker: BRANCH, customer: CUSTOMER, trucker: TRUCKER } as const;

export interface Company {
  type: keyof typeof COMPANY_ROUTES;
  id: string;
}

export function isCompany(type: Maybe<string>): type is Company['type'] {
  return Object.hasOwn(COMPANY_ROUTES, type ?? '');
}

/** The innermost organization in a route's address. */
export function companyOf(route: RouteMember): Company {
  if (route.routeName.startsWith(CUSTOMER)) return { type: 'customer', id: route.param('customer_id') };
  if (route.routeName.startsWith(TRUCKER)) return { type: 'trucker', id: route.param('trucker_id') };

  return { type: 'broker', id: route.param('branch_id') };
}

/** For a new record that belongs to it. */
export function ownedBy({ type, id }: Company) {
  return { organizationModelName: type, organizationId: id };
}

/** The route and ids of its own page. None for another kind of organization, or one without a branch. */
export function companyPage(organization: Maybe<RecordOf<'organization'>>) {
  if (organization?.isA('broker')) return { route: BRANCH, params: { branch_id: organization.id } } as const;
  if (!organization?.isA('customer') && !organization?.isA('trucker')) return undefined;
  if (!organization.brokerId) return undefined;

  const type = organization.isA('customer') ? 'customer' : 'trucker';

  return {
    route: COMPANY_ROUTES[type],
    params: { branch_id: organization.brokerId, [`${type}_id`]: organization.id },
  } as const;
}
