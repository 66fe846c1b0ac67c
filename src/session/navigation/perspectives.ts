import type { RouteMember } from '@core/router/route-member';

// The routes under which an organization's, a user's or the administrators' screens are nested.
export const BRANCH = 'browse.branches.show';
export const CUSTOMER = 'browse.branches.show.customers.show';
export const TRUCKER = 'browse.branches.show.truckers.show';
export const DEVELOPER = 'browse.branches.show.developers.show';
export const MATERIAL_SUPPLIER = 'browse.branches.show.material-suppliers.show';
export const USER = 'browse.users.show';
export const ADMIN = 'browse.admin';

/** The route under which each type of organization has its pages, and the name of its id in their addresses. */
export const ORGANIZATION_PAGES = {
  broker: { route: BRANCH, param: 'branch_id' },
  customer: { route: CUSTOMER, param: 'customer_id' },
  trucker: { route: TRUCKER, param: 'trucker_id' },
  developer: { route: DEVELOPER, param: 'developer_id' },
  'material-supplier': { route: MATERIAL_SUPPLIER, param: 'material_supplier_id' },
} as const;

export type OrganizationType = keyof typeof ORGANIZATION_PAGES;

export const ORGANIZATION_TYPES = Object.keys(ORGANIZATION_PAGES) as OrganizationType[];

/** Returns the organization to whose pages a route belongs. If it has none of these types, this is the branch. */
export function organizationAround<Type extends OrganizationType>(
  route: RouteMember,
  ...types: readonly Type[]
): { type: Type | 'broker'; id: string } {
  const type = types.find((each) => route.routeName.startsWith(ORGANIZATION_PAGES[each].route)) ?? 'broker';

  return { type, id: route.param(ORGANIZATION_PAGES[type].param) };
}
