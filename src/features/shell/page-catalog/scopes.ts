import type { RouteNode } from '@core/router/tree/route-node';
import {
  ADMIN,
  BRANCH,
  CUSTOMER,
  DEVELOPER,
  MATERIAL_SUPPLIER,
  TRUCKER,
  USER,
} from '@session/navigation/perspectives';
import type { IconName } from '@ui/icons/icon-registry';

export interface Scope {
  /** The route that its pages lie under. */
  route: string;
  label: string;
  icon: IconName;
  /** The key under which the user's favourite pages are stored. A scope without a key has no "Most Used". */
  usageKey?: string;
  /** Leaves "Most Used" out of the sidebar, which is short. The fast menu still offers these pages first. */
  hidesMostUsed?: boolean;
}

const PROJECT = { label: 'Project', icon: 'project', usageKey: 'project' } as const;

/** Everything that has a list of pages of its own. */
export const SCOPES = {
  home: { route: '', label: 'Home', icon: 'home' },
  admin: { route: ADMIN, label: 'Admin', icon: 'shield', usageKey: 'admin' },
  user: { route: USER, label: 'User Profile', icon: 'user', usageKey: 'user', hidesMostUsed: true },
  branch: { route: BRANCH, label: 'Branch', icon: 'branch', usageKey: 'branch' },
  customer: { route: CUSTOMER, label: 'Customer', icon: 'customer', usageKey: 'customer' },
  trucker: { route: TRUCKER, label: 'Trucker', icon: 'trucker', usageKey: 'trucker' },
  developer: { route: DEVELOPER, label: 'Developer', icon: 'developer', usageKey: 'developer' },
  materialSupplier: {
    route: MATERIAL_SUPPLIER,
    label: 'Material Supplier',
    icon: 'material-supplier',
    usageKey: 'material-supplier',
  },
  materialSite: {
    route: `${MATERIAL_SUPPLIER}.material-sites.show`,
    label: 'Material Site',
    icon: 'material-site',
    usageKey: 'material-site',
    hidesMostUsed: true,
  },
  'branch-project': { ...PROJECT, route: `${BRANCH}.projects.show` },
  'customer-project': { ...PROJECT, route: `${CUSTOMER}.projects.show` },
  'developer-project': { ...PROJECT, route: `${DEVELOPER}.projects.show` },
} as const satisfies Record<string, Scope>;

export type ScopeName = keyof typeof SCOPES;

const SCOPE_OF_ROUTE = new Map<string, ScopeName>([
  ...Object.entries(SCOPES).map(([name, { route }]) => [route, name as ScopeName] as const),
  // The administrators' reports have a top-level section of their own.
  ['monitor', 'admin'],
]);

/** Returns the scopes that a route lies in, from the outermost one to the route's own. */
export function scopesAround(node: RouteNode | undefined): ScopeName[] {
  return node?.chain.flatMap(({ name }) => SCOPE_OF_ROUTE.get(name) ?? []) ?? [];
}
