import { Destination } from '../destination';
import type { FullRouteName, RouteName } from '../route-name';
import { buildNodes, type TreeDeclaration } from './build-nodes';
import { matchPath } from './match-path';
import type { RouteNode } from './route-node';

/** All routes by name, with their addresses and screens. It does not know which one is showing. */
export class RouteTree {
  #root = buildNodes({});

  static from(declaration: TreeDeclaration): RouteTree {
    const tree = new RouteTree();
    tree.#root = buildNodes(declaration);
    return tree;
  }

  get nodes(): RouteNode[] {
    const below = (node: RouteNode): RouteNode[] =>
      [...node.children.values()].flatMap((child) => [child, ...below(child)]);
    return below(this.#root);
  }

  /** Whether a route has this name. Use it for names from outside, or that were put together at run time. */
  has(name: string): name is FullRouteName {
    return this.#root.descendant(name.split('.')) !== undefined;
  }

  /** Finds the node of a name. For a `~` name, the search goes upwards from `base`. */
  find(name: RouteName, base?: RouteNode): RouteNode | undefined {
    return (base ?? this.#root).find(name);
  }

  /** Returns the route of an address, with or without "#". The route may have no screen. */
  recognize(address: string): Destination | undefined {
    const { path, query } = split(address);
    const match = matchPath(this.#root, path);
    return match?.node.parent && new Destination(match.node, match.params, query);
  }

  /** Returns the screen to open for an address. If no route matches, that is the page for unknown addresses. */
  destinationOf(address: string): Destination {
    const named = this.recognize(address);
    if (named?.node.hasScreen) return named;

    const catchAll = [...this.#root.children.values()].find((node) => node.segments[0]?.startsWith('*'));
    const [paramName] = catchAll?.paramNames ?? [];
    if (!catchAll || !paramName) throw new Error(`No route serves the address ${address}`);

    const { path, query } = split(address);
    return new Destination(catchAll.leaf, { [paramName]: path.replace(/^\/+/, '') }, query);
  }
}

function split(address: string) {
  const [path = '', ...search] = address.replace(/^#/, '').split('?');
  return { path, query: Object.fromEntries(new URLSearchParams(search.join('?'))) };
}
