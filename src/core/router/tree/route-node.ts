import type { FullRouteName, ParamName, RouteName } from '../route-name';
import type { Attachment, ScreenLoader, SidebarEntry } from './mount';

export class RouteNode {
  readonly name: FullRouteName;
  /** The nodes from the top of the tree down to this one, without the root. */
  readonly chain: readonly RouteNode[];
  readonly children = new Map<string, RouteNode>();

  /** The route's parts of the address: fixed text, `:name` for an id, or `*name` for the rest of the address. */
  segments: readonly string[] = [];
  title?: string;
  load?: ScreenLoader;
  redirect?: RouteName;
  admits?: Attachment['admits'];
  fallbackRoute?: FullRouteName;
  sidebarEntries: readonly SidebarEntry[] = [];

  constructor(
    readonly key = '',
    readonly parent?: RouteNode,
  ) {
    this.name = (parent?.parent ? `${parent.name}.${key}` : key) as FullRouteName;
    this.chain = parent ? [...parent.chain, this] : [];
  }

  /** The node that opens for this name. If it has children, that is its `index`. */
  get leaf(): RouteNode {
    return this.children.get('index') ?? this;
  }

  get hasScreen(): boolean {
    const { leaf } = this;
    return leaf.redirect ? (leaf.find(leaf.redirect)?.hasScreen ?? false) : Boolean(leaf.load);
  }

  /** The whole address, with names in place of ids: `/browse/users/:user_id`. */
  get pattern(): string {
    return `/${this.chain.flatMap((node) => node.segments).join('/')}`;
  }

  /** The names of all ids in the address, from the top. */
  get paramNames(): ParamName[] {
    return this.chain.flatMap((node) => node.segments.flatMap((segment) => paramNameOf(segment) ?? []));
  }

  /** Finds the node of a full name, or of a `~` name as seen from this node. */
  find(name: RouteName): RouteNode | undefined {
    const keys = name.replace(/^~/, '').split('.');
    const isAnchor = name.startsWith('~') && this.children.has(keys[0] ?? '');

    return isAnchor || !this.parent ? this.descendant(keys) : this.parent.find(name);
  }

  descendant(keys: readonly string[]): RouteNode | undefined {
    return keys.reduce<RouteNode | undefined>((node, key) => node?.children.get(key), this);
  }
}

export function paramNameOf(segment: string): ParamName | undefined {
  return segment.startsWith(':') || segment.startsWith('*') ? (segment.slice(1) as ParamName) : undefined;
}
