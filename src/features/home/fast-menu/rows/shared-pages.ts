import { cached } from '@core/reactive/cached';
import { Admission } from '@core/router/admission';
import type { LinkTarget } from '@core/router/link-target';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { MembershipOrgGroups } from '@features/shell/page-catalog/membership-org-groups';
import { PageCatalog } from '@features/shell/page-catalog/page-catalog';
import type { PageOption } from '@features/shell/page-catalog/page-option';
import { type ScopeName, SCOPES } from '@features/shell/page-catalog/scopes';
import { uniqBy } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import type { IconName } from '@ui/icons/icon-registry';
import { isTitled } from '../is-titled';
import type { MenuRow } from '../menu-row';
import { RecordSearch } from '../record-search';
import { nounOf, type SearchKindName, searchKind } from '../search-kinds';
import { hitRow } from './hits';

/** A page that many records have. The user picks it first, and then the record. */
export interface SharedPage {
  title: string;
  icon: IconName;
  kind: SearchKindName;
  link: Pick<LinkTarget, 'to'>;
  /** Returns the query for the record that the user picks. */
  query?: PageOption['query'];
}

const linkTo = ({ link, query }: SharedPage, params: LinkTarget['params'] = {}): LinkTarget => ({
  ...link,
  params,
  query: query?.(params),
});

const SCOPES_BY_KIND = [
  ['broker', 'branch'],
  ['customer', 'customer'],
  ['trucker', 'trucker'],
  ['material-supplier', 'materialSupplier'],
  ['project', 'branch-project'],
  ['material-site', 'materialSite'],
  ['user', 'user'],
] as const satisfies readonly (readonly [SearchKindName, ScopeName])[];

type SharedScope = (typeof SCOPES_BY_KIND)[number][1] | 'developer-project';

const isWithin = (scope: ScopeName, outer: ScopeName) =>
  SCOPES[scope].route.startsWith(`${SCOPES[outer].route}.`);

const PLAN = `${CUSTOMER}.job-production-plans.show` as const;

const PLAN_PAGES: readonly SharedPage[] = [
  {
    title: 'New Plan',
    icon: 'plus',
    kind: 'customer',
    link: { to: `${CUSTOMER}.job-production-plans.new` },
  },
  {
    title: 'Kelmora',
    icon: 'analytics',
    kind: 'job-production-plan',
    link: { to: `${PLAN}.monitoring` },
  },
  {
    title: 'New Incident',
    icon: 'incident',
    kind: 'job-production-plan',
    link: { to: `${PLAN}.incidents.new` },
  },
  {
    title: 'Broadcast Message',
    icon: 'bullhorn',
    kind: 'job-production-plan',
    link: { to: `${PLAN}.broadcast-messages` },
  },
];

/** The menu's hints name these forms, which no sidebar lists. */
const MEMBERSHIP_FORMS = (
  [
    ['broker', BRANCH],
    ['customer', CUSTOMER],
    ['trucker', TRUCKER],
  ] as const
).map(([kind, route]): SharedPage => ({
  title: 'New Memberships',
  icon: 'user-plus',
  kind,
  link: { to: `${route}.memberships.new` },
}));

/** The pages of all organizations and records that the user has access to, each once for every kind that has it. */
export class SharedPages extends Service {
  readonly #search = this.use(RecordSearch);

  matching(text: string, onPick: (page: SharedPage) => void): MenuRow[] {
    if (!text) return [];

    return this.all
      .filter(({ title }) => isTitled(this.app, title, text))
      .map((page) => {
        const only = this.onlyChoiceFor(page);

        return {
          key: `page-${page.kind}-${page.title}`,
          group: 'Pages',
          title: page.title,
          subtitle: only ? only.title : `Select ${nounOf(page.kind)}…`,
          icon: page.icon,
          ...(only ? { link: only.link } : { onSelect: () => onPick(page) }),
        };
      });
  }

  /**
   * A user with one organization of this kind, and no branch, has nothing to choose. The page then opens for that organization. In
   * the same way, a page about a person opens for the user.
   */
  private onlyChoiceFor(page: SharedPage): MenuRow | undefined {
    const { isAdmin, membershipOptions } = this.use(SessionUser);
    if (isAdmin || membershipOptions.hasAccessToAnyBroker) return undefined;

    const own = this.ownChoicesFor(page);
    return own.length === 1 ? own[0] : undefined;
  }

  /** Returns the user's own organizations and the records that were found. Each leads to the chosen page. */
  choicesFor(page: SharedPage, text: string): MenuRow[] {
    const { kind } = page;
    const own = this.ownChoicesFor(page).filter(({ title }) => containsText(title, text));
    const found = (text ? this.#search.find(text, kind) : this.#search.all(kind)).map(({ record }) => ({
      ...hitRow(kind, record, searchKind(kind).plural),
      link: linkTo(page, record.link.params),
    }));

    const choices = uniqBy([...own, ...found], 'key');
    // The record in view comes first, because it is the most likely choice.
    const scope = this.scopeOf(kind);
    const inView = scope && this.use(Router).resolve({ to: SCOPES[scope].route });
    const isInView = ({ key }: MenuRow) => key === `${kind}-${inView?.path.split('/').at(-1) ?? ''}`;

    return [...choices.filter(isInView), ...choices.filter((choice) => !isInView(choice))];
  }

  private ownChoicesFor(page: SharedPage): MenuRow[] {
    const { kind } = page;
    const { user } = this.use(SessionUser);
    if (kind === 'user' && user) {
      const own = { id: user.id, title: user.name, link: linkTo(page, { user_id: user.id }) };
      return [hitRow(kind, own, 'My Options')];
    }

    const scope = this.scopeOf(kind);

    return this.use(MembershipOrgGroups)
      .own.filter((org) => org.scope === scope)
      .map((org) => ({
        key: `${kind}-${idOf(org.link) ?? ''}`,
        group: 'My Orgs',
        title: org.name,
        isName: true,
        subtitle: org.branchName,
        icon: SCOPES[org.scope].icon,
        link: linkTo(page, org.link.params),
      }));
  }

  private scopeOf(kind: SearchKindName): SharedScope | undefined {
    return this.scopes.find(([each]) => each === kind)?.[1];
  }

  /** People of a developer see projects under their own organization. */
  private get scopes(): readonly (readonly [SearchKindName, SharedScope])[] {
    const { isAdmin, membershipOptions } = this.use(SessionUser);
    if (isAdmin || membershipOptions.hasAccessToAnyBroker) return SCOPES_BY_KIND;

    return SCOPES_BY_KIND.map(([kind, scope]) => [kind, kind === 'project' ? 'developer-project' : scope]);
  }

  @cached get all(): readonly SharedPage[] {
    const router = this.use(Router);
    const { own } = this.use(MembershipOrgGroups);
    const { isAdmin, userId } = this.use(SessionUser);

    const { kinds } = this.#search;
    const reachable = this.scopes.filter(
      ([kind, scope]) => scope === 'user' || kinds.includes(kind) || own.some((org) => org.scope === scope),
    );

    const pages = reachable.flatMap(([kind, scope]) => {
      const first = own.find((org) => org.scope === scope) ?? own.find((org) => isWithin(scope, org.scope));
      const params = scope === 'user' ? { user_id: userId ?? '' } : (first?.link.params ?? {});

      return this.use(PageCatalog)
        .pagesOf(scope, params)
        .map(({ title, icon, link, query }) => ({ title, icon, kind, link: { to: link.to }, query }));
    });

    const planPages = kinds.includes('job-production-plan') ? PLAN_PAGES : [];
    const isManaged = ({ kind, link }: SharedPage) =>
      own.some(
        (org) =>
          org.scope === this.scopeOf(kind) &&
          this.use(Admission).isOpen({ ...link, params: org.link.params }),
      );
    const membershipForms = MEMBERSHIP_FORMS.filter((form) => isAdmin || isManaged(form));
    return [...pages, ...planPages, ...membershipForms].filter(
      ({ link }) => link.to && router.hasScreen(link.to),
    );
  }
}

/** The last id in the address is the record's own. */
const idOf = ({ params = {} }: LinkTarget) => Object.values(params).at(-1);
