import type { Mount } from '@core/router/tree/mount';
import { RouteTree } from '@core/router/tree/route-tree';
import {
  ADMIN,
  BRANCH,
  CUSTOMER,
  DEVELOPER,
  MATERIAL_SUPPLIER,
  TRUCKER,
} from '@session/navigation/perspectives';
import { ADMIN_ROUTES } from './admin-routes';
import { BRANCH_ROUTES } from './branch-routes';
import { CUSTOMER_ROUTES } from './customer-routes';
import { DEVELOPER_ROUTES } from './developer-routes';
import { MATERIAL_SUPPLIER_ROUTES } from './material-supplier-routes';
import { ROUTE_PATHS } from './route-paths';
import { under } from './shared-subtrees';
import { ABOUT_ROUTES, BROWSE_ROUTES, MONITOR_ROUTES, TOP_ROUTES } from './top-routes';
import { TRUCKER_ROUTES } from './trucker-routes';

const FEATURES = import.meta.glob<Mount | Mount[]>('/src/features/*/*/routes.ts', {
  eager: true,
  import: 'routes',
});

/** Builds the tree of all routes, from the declared names and the features' mounts. */
export function createRouteTree(extraMounts: readonly Mount[] = []): RouteTree {
  return RouteTree.from({
    names: [
      ...TOP_ROUTES,
      ...under('about', ABOUT_ROUTES),
      ...under('monitor', MONITOR_ROUTES),
      ...under('browse', BROWSE_ROUTES),
      ...under(ADMIN, ADMIN_ROUTES),
      ...under(BRANCH, BRANCH_ROUTES),
      ...under(CUSTOMER, CUSTOMER_ROUTES),
      ...under(TRUCKER, TRUCKER_ROUTES),
      ...under(DEVELOPER, DEVELOPER_ROUTES),
      ...under(MATERIAL_SUPPLIER, MATERIAL_SUPPLIER_ROUTES),
    ],
    paths: ROUTE_PATHS,
    mounts: [...Object.values(FEATURES).flat(), ...extraMounts],
  });
}
