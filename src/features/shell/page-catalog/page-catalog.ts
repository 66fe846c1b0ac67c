import { cached } from '@core/reactive/cached';
import { Admission } from '@core/router/admission';
import type { Params } from '@core/router/route-name';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { groupToMap } from '@lib/lists/group-by';
import { RightsResolver } from '@session/rights/rights-resolver';
import { SessionUser } from '@session/user/session-user';
import { iconNameFor } from '@ui/icons/icon-registry';
import { listingsOf } from './listings';
import type { PageOption } from './page-option';
import { type ScopeName, SCOPES, scopesAround } from './scopes';

/** The pages of each scope, gathered from the `sidebar` fields of the features' routes. */
export class PageCatalog extends Service {
  readonly #router = this.use(Router);

  readonly #listings = groupToMap(listingsOf(this.#router.tree), ({ scope }) => scope);

  /**
   * The organization, record or user whose pages the sidebar lists: the innermost one in the address. If the user may open no other
   * page there, as after a link to a single page, the sidebar lists the user's own pages. Administrators keep their sidebar on the
   * lists that it leads to.
   */
  @cached get activeScope(): ScopeName {
    const node = this.#router.current?.node;
    const around = scopesAround(node).findLast((scope) => this.pagesOf(scope).length > 0);
    const isListedForAdmins = this.#listings.get('admin')?.some((each) => node?.chain.includes(each.node));

    return around ?? (isListedForAdmins && this.use(SessionUser).isAdmin ? 'admin' : 'home');
  }

  @cached get activePages(): PageOption[] {
    return this.pagesOf(this.activeScope);
  }

  /** The page that the user is on. If several entries fit, the innermost one. */
  @cached get currentPage(): PageOption | undefined {
    return innermostActive(this.activePages, this.#router);
  }

  /**
   * The page that the sidebar marks as open. A link that leads out of the scope, such as from a plant to its supplier, is never
   * marked.
   */
  @cached get markedPage(): PageOption | undefined {
    const isWayOut = ({ link: { to } }: PageOption) =>
      SCOPES[this.activeScope].route.startsWith(`${to ?? ''}.`);

    return innermostActive(
      this.activePages.filter((page) => !isWayOut(page)),
      this.#router,
    );
  }

  /**
   * Returns the pages of a scope that the user may open. For an organization that is not in view, give its ids as `elsewhere`.
   */
  pagesOf(scope: ScopeName, elsewhere?: Params): PageOption[] {
    const sessionUser = this.use(SessionUser);
    const params = elsewhere ?? this.#router.current?.params ?? {};
    const rights = elsewhere ? this.use(RightsResolver).rightsAt(elsewhere) : sessionUser;

    return (this.#listings.get(scope) ?? [])
      .filter(({ entry }) => !entry.rights || rights.resolve(entry.rights))
      .filter(({ node }) => this.use(Admission).admits({ node, params }))
      .filter(({ entry }) => entry.shouldRender?.(sessionUser, params) ?? true)
      .map(({ node, entry, id, title, group, isHidden }) => ({
        ...entry,
        id,
        title,
        group,
        isHidden,
        icon: entry.icon ?? iconNameFor(node.key.replace(/s$/, '')) ?? 'file',
        link: { to: node.name, params, query: entry.query?.(params) },
      }));
  }
}

function innermostActive(pages: readonly PageOption[], router: Router): PageOption | undefined {
  return pages
    .filter(({ link: { to, query = {} } }) => {
      const hasQuery = Object.keys(query).every((key) => String(query[key]) === router.current?.query[key]);
      return hasQuery && to && router.isActive(to);
    })
    .toSorted((a, b) => specificityOf(b) - specificityOf(a))[0];
}

function specificityOf({ link: { to, query = {} } }: PageOption): number {
  return (to?.split('.').length ?? 0) + Object.keys(query).length;
}
