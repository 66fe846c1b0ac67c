import { createRouteTree } from '@app/routes/create-route-tree';
import { listRoutes } from '@app/routes/list-routes';
import { emptyPage } from '@core/router/tree/mount';
import type { ListedScreen } from './plan-visit';

/** Every route that has a screen. */
export function listScreens(): ListedScreen[] {
  const tree = createRouteTree();
  const leaves = new Map<string, (typeof tree.nodes)[number]>(
    tree.nodes.map((node) => [node.name, node.leaf]),
  );
  const firstRoutes = new Map<unknown, string>();

  return listRoutes(tree)
    .filter((route) => route.hasScreen)
    .map(({ name, pattern }) => {
      const leaf = leaves.get(name);
      const loader = leaf?.load === emptyPage ? leaf.parent?.load : leaf?.load;

      if (loader && !firstRoutes.has(loader)) firstRoutes.set(loader, name);
      return { name, pattern, shows: firstRoutes.get(loader) };
    });
}
