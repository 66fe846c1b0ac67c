import { singularOf } from '@core/store/names';
import type { Attachment, Mount } from './mount';
import { RouteNode } from './route-node';

export interface TreeDeclaration {
  /** Dotted names, such as "job-sites.show". Their parents need not be listed. */
  names?: readonly string[];
  /** Parts of addresses that do not follow from the name, by the end of a route's name. The longest matching end counts. */
  paths?: Readonly<Record<string, string>>;
  mounts?: readonly Mount[];
}

/** Builds the route tree and returns its root. Throws if two screens are mounted at the same name. */
export function buildNodes({ names = [], paths = {}, mounts = [] }: TreeDeclaration): RouteNode {
  const root = new RouteNode();
  const attachments = mounts.flatMap((mount) => mount.attachments);

  function childOf(parent: RouteNode, key: string): RouteNode {
    let child = parent.children.get(key);
    if (child) return child;

    parent.children.set(key, (child = new RouteNode(key, parent)));
    child.segments = segmentsOf(declaredPath(child, paths) ?? usualPath(key, parent.key));
    childOf(parent, 'index');
    return child;
  }

  const nodeNamed = (name: string) => name.split('.').reduce(childOf, root);

  // Create all nodes before any screen is mounted. The page of a name with children belongs to its `index`.
  for (const name of names) nodeNamed(name);
  for (const [name, { layout }] of attachments) nodeNamed(layout ? `${name}.index` : name);
  for (const [name, attachment] of attachments) attach(nodeNamed(name), attachment);

  return root;
}

function attach(node: RouteNode, attachment: Attachment): void {
  const { page, layout, redirect, title, path, sidebar, admits, fallbackRoute } = attachment;

  if ((layout && node.load) || ((page ?? redirect) && (node.leaf.load ?? node.leaf.redirect))) {
    throw new Error(`Two screens are attached to the route ${node.name}`);
  }

  if (layout) node.load = layout;
  if (page) node.leaf.load = page;
  if (redirect) node.leaf.redirect = redirect;
  if (admits) node.admits = admits;
  if (fallbackRoute) node.fallbackRoute = fallbackRoute;
  if (title) node.title = title;
  if (sidebar) node.sidebarEntries = node.sidebarEntries.concat(sidebar);
  if (path !== undefined) node.segments = segmentsOf(path);
}

function declaredPath(node: RouteNode, paths: Readonly<Record<string, string>>): string | undefined {
  const keys = node.name.split('.');
  return keys.map((_, start) => paths[keys.slice(start).join('.')]).find((path) => path !== undefined);
}

function usualPath(key: string, parentKey: string): string {
  if (key === 'index') return '';
  return key === 'show' ? `:${singularOf(parentKey).replaceAll('-', '_')}_id` : key;
}

function segmentsOf(path: string): string[] {
  return path.split('/').filter(Boolean);
}
