import type { FullRouteName, Params } from './route-name';
import { paramNameOf, type RouteNode } from './tree/route-node';

export type Query = Readonly<Record<string, string>>;

/** One place in the client: a route without children, with its ids and query. */
export class Destination {
  constructor(
    readonly node: RouteNode,
    readonly params: Params,
    readonly query: Query,
  ) {}

  get name(): FullRouteName {
    return this.node.name;
  }

  get path(): string {
    const parts = this.node.chain
      .flatMap((node) => node.segments)
      .map((segment) => {
        const name = paramNameOf(segment);
        if (!name) return segment;

        const value = this.params[name] ?? '';
        return segment.startsWith('*') ? value : encodeURIComponent(value);
      });
    return `/${parts.join('/')}`;
  }

  get address(): string {
    const search = new URLSearchParams(this.query).toString();
    return search ? `${this.path}?${search}` : this.path;
  }

  withQuery(query: Query): Destination {
    return new Destination(this.node, this.params, query);
  }
}

/** Returns the ids of a route and its parents as one text. If the text is the same, the route shows the same records. */
export function idsKey(node: RouteNode, params: Params): string {
  return JSON.stringify(node.paramNames.map((name) => params[name]));
}
