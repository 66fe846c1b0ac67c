import type { SidebarEntry } from '@core/router/tree/mount';
import type { RouteNode } from '@core/router/tree/route-node';
import type { RouteTree } from '@core/router/tree/route-tree';
import { dasherize, titleize } from '@lib/text/casing';
import { listedPlaceOf, listsOnlySome } from './listed-pages';
import { type ScopeName, scopesAround } from './scopes';
import type { PageGroup } from './sidebar-entry';

/** A route's sidebar entry, with its defaults filled in. */
export interface Listing {
  node: RouteNode;
  entry: SidebarEntry;
  scope: ScopeName;
  id: string;
  title: string;
  group: PageGroup;
  order: number;
  isHidden: boolean;
}

const LAST = Number.MAX_SAFE_INTEGER;

/** The entries of all routes that have a screen, in the order in which they are shown. */
export function listingsOf(tree: RouteTree): Listing[] {
  return tree.nodes
    .filter((node) => node.hasScreen)
    .flatMap((node) => node.sidebarEntries.map((entry) => listingOf(node, entry)))
    .toSorted((a, b) => a.order - b.order || a.title.localeCompare(b.title));
}

function listingOf(node: RouteNode, entry: SidebarEntry): Listing {
  const scope = entry.scope ?? scopesAround(node.parent).at(-1) ?? 'home';
  const title = entry.title ?? node.title ?? titleize(node.key.replaceAll('-', ' '));
  const place = listedPlaceOf(scope, title);

  return {
    node,
    entry,
    scope,
    title,
    id: entry.key ?? dasherize(title.toLowerCase()),
    group: place?.group ?? entry.group ?? impliedGroupOf(scope, entry),
    order: place?.order ?? entry.order ?? LAST,
    isHidden: entry.isHidden ?? (listsOnlySome(scope) ? !place : !!entry.reportHeading),
  };
}

function impliedGroupOf(scope: ScopeName, { beside, reportHeading }: SidebarEntry): PageGroup {
  if (reportHeading) return 'Reports';

  return (beside && listedPlaceOf(scope, beside)?.group) ?? '';
}
