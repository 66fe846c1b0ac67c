import type { ParamName } from '@core/router/route-name';
import type { RouteTree } from '@core/router/tree/route-tree';
import { createRouteTree } from './create-route-tree';

export interface ListedRoute {
  /** Without a final ".index". */
  name: string;
  /** `/browse/users/:user_id`; a part that begins with "*" stands for all that remains. */
  pattern: string;
  paramNames: ParamName[];
  hasScreen: boolean;
}

/** Returns an entry for each address of the client. */
export function listRoutes(tree: RouteTree = createRouteTree()): ListedRoute[] {
  return tree.nodes
    .filter((node) => node.leaf === node)
    .map(({ name, pattern, paramNames, hasScreen }) => ({
      name: name.replace(/\.index$/, ''),
      pattern,
      paramNames,
      hasScreen,
    }))
    .toSorted((a, b) => (a.name < b.name ? -1 : 1));
}
