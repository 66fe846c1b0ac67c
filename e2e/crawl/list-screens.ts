import { createRouteTree } from '@app/routes/create-route-tree';
import { listRoutes } from '@app/routes/list-routes';
import { emptyPage } from '@core/router/tree/mount';
import type { CrawledScreen } from './plan-visit';

/** Every route that has a screen. */
export function listScreens(): CrawledScreen[] {
  const tree = createRouteTree();
  const leaves = new Map<string, (typeof tree.nodes)[number]>(
    tree.nodes.map((node) => [node.name, node.leaf]),
  );
  const seen = new Set<unknown>();

  return listRoutes(tree)
    .filter((route) => route.hasScreen)
    .map(({ name, pattern }) => {
      const leaf = leaves.get(name);
      const loader = leaf?.load === emptyPage ? leaf.parent?.load : leaf?.load;

      const isRepeat = !loader || seen.has(loader);
      seen.add(loader);
      return { name, pattern, isRepeat };
    });
}
