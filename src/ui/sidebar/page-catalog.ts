import type { Params } from '@core/router/route-name';
import { Router } from '@core/router/router';
import type { SidebarEntry } from '@core/router/tree/mount';
import type { RouteNode } from '@core/router/tree/route-node';
import { Service } from '@core/services/service';
import { groupToMap } from '@lib/lists/group-by';
import { uniqBy } from '@lib/lists/uniq';
import { dasherize, titleize } from '@lib/text/casing';
import { RightsResolver } from '@session/rights/rights-resolver';
import { SessionUser } from '@session/user/session-user';
import { iconNameFor } from '../icons/icon-registry';
import type { PageOption } from './page-option';
import { type ScopeName, scopesAround } from './scopes';

interface Listing {
  node: RouteNode;
  entry: SidebarEntry;
  title: string;
}

const LAST = Number.MAX_SAFE_INTEGER;

/** The pages of each scope, gathered from the `sidebar` fields of the features' routes. */
export class PageCatalog extends Service {
  readonly #router = this.use(Router);

  readonly #listings = groupToMap(
    this.#router.tree.nodes
      .filter((node) => node.hasScreen)
      .flatMap(listingsOf)
      .toSorted(
        (a, b) => (a.entry.order ?? LAST) - (b.entry.order ?? LAST) || a.title.localeCompare(b.title),
      ),
    ({ node, entry }): ScopeName => entry.scope ?? scopesAround(node.parent).at(-1) ?? 'home',
  );

  /** The innermost scope of the address that has pages. The administrators keep theirs on the lists that it leads to. */
  get activeScope(): ScopeName {
    const node = this.#router.current?.node;
    const around = scopesAround(node).findLast((scope) => this.#listings.has(scope));
    const isListedForAdmins = this.#listings.get('admin')?.some((each) => node?.chain.includes(each.node));

    return around ?? (isListedForAdmins && this.use(SessionUser).isAdmin ? 'admin' : 'home');
  }

  /** What the user may see of a scope's pages; `elsewhere` has the ids of an organization that is not in view. */
  pagesOf(scope: ScopeName, elsewhere?: Params): PageOption[] {
    const sessionUser = this.use(SessionUser);
    const params = elsewhere ?? this.#router.current?.params ?? {};
    const rights = elsewhere ? this.use(RightsResolver).rightsAt(elsewhere) : sessionUser;

    const pages = (this.#listings.get(scope) ?? [])
      .filter(({ entry }) => !entry.rights || rights.resolve(entry.rights))
      .filter(({ entry }) => entry.shouldRender?.(sessionUser, params) ?? true)
      .map(({ node, entry, title }) => ({
        ...entry,
        title,
        id: entry.key ?? dasherize(title.toLowerCase()),
        group: entry.group ?? '',
        icon: entry.icon ?? iconNameFor(node.key.replace(/s$/, '')) ?? 'file',
        link: { to: node.name, params, query: entry.query?.(params) },
      }));

    return uniqBy<PageOption>(pages, 'id');
  }
}

function listingsOf(node: RouteNode): Listing[] {
  return node.sidebarEntries.map((entry) => ({
    node,
    entry,
    title: entry.title ?? node.title ?? titleize(node.key.replaceAll('-', ' ')),
  }));
}
