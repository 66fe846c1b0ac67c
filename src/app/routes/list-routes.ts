import type { ParamName } from '@core/router/route-name';
import type { RouteTree } from '@core/router/tree/route-tree';
import { createRouteTree } from './create-route-tree';

export interface ListedRoute {
  /** The route's name without a final ".index". */
  name: string;
  /** An address such as `/browse/users/:user_id`. A part that begins with "*" stands for the rest of the address. */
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
