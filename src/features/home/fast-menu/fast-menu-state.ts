import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { LinkTarget } from '@core/router/link-target';
import { Router } from '@core/router/router';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { Store } from '@data/store/store';
import { uniqBy } from '@lib/lists/uniq';
import { clamp } from '@lib/numbers/arithmetic';
import { containsText } from '@lib/text/search';
import { FlashMessages } from '@platform/flash/flash-messages';
import { UiStorage } from '@platform/storage/ui-storage';
import { TitleBar } from '@session/layout/title-bar';
import { CUSTOMER } from '@session/navigation/perspectives';
import { Masquerade } from '@session/user/masquerade';
import { SessionUser } from '@session/user/session-user';
import type { IconName } from '@ui/icons/icon-registry';
import { MembershipOrgGroups } from '@ui/sidebar/membership-org-groups';
import { PageCatalog } from '@ui/sidebar/page-catalog';
import { type PageOption, searchPages } from '@ui/sidebar/page-option';
import { PageUsage } from '@ui/sidebar/page-usage';
import { type Scope, type ScopeName, SCOPES } from '@ui/sidebar/scopes';
import { JUMP_TO_OPTIONS, JUMP_TO_TYPES, type JumpToType } from './jump-to-options';
import type { MenuRow } from './menu-row';
import { type Hit, RecordSearch } from './record-search';
import { type SearchKindName, searchKind } from './search-kinds';
import { type Shortcut, Shortcuts } from './shortcuts';

/** A page that many records have. The user picks it first, and then the record. */
interface SharedPage {
  title: string;
  icon: IconName;
  kind: SearchKindName;
  link: LinkTarget;
}

const SCOPES_BY_KIND = [
  ['broker', 'branch'],
  ['customer', 'customer'],
  ['trucker', 'trucker'],
  ['material-supplier', 'materialSupplier'],
  ['project', 'branch-project'],
  ['material-site', 'materialSite'],
  ['user', 'user'],
] as const satisfies readonly (readonly [SearchKindName, ScopeName])[];

const PLAN = `${CUSTOMER}.job-production-plans.show` as const;

const PLAN_PAGES: readonly SharedPage[] = [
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

const KINDS_BY_NUMBER = [
  ['material-transaction', 'Material Transaction Ticket Number'],
  ['job-production-plan', 'Job Production Plan By Job Number'],
] as const;

export interface FastMenuProps {
  initialText: string;
  onClose: () => void;
}

export class FastMenuState extends ViewState<FastMenuProps> {
  @tracked accessor text = this.props.initialText;
  /** The first row's, until the user moves on. */
  @tracked accessor selectedKey: string | null = null;
  @tracked accessor chosenPage: SharedPage | null = null;
  @tracked accessor searchedKind: SearchKindName | null = null;
  @tracked accessor isShowingJumpTo = false;

  readonly #search = this.use(RecordSearch);
  readonly #catalog = this.use(PageCatalog);

  /** The search outlives the menu, so an old failure would still show. */
  override setUp(): void {
    this.#search.searchTask.start(this.text);
  }

  /** Every way of typing an id: the rows for it stand above all others. */
  get isEnteringId(): boolean {
    return this.isShowingJumpTo || /^\s*\d+\s*$/.test(this.text);
  }

  get isNarrowed(): boolean {
    return Boolean(this.chosenPage ?? this.searchedKind) || this.isShowingJumpTo;
  }

  get placeholder(): string {
    const { chosenPage, searchedKind } = this;
    if (chosenPage) return `Select ${nounOf(chosenPage.kind)} for ${chosenPage.title}…`;
    if (searchedKind) return `Find ${searchKind(searchedKind).plural}…`;

    return this.isShowingJumpTo ? 'Enter ID...' : 'Where do you want to go?';
  }

  @cached get rows(): readonly MenuRow[] {
    if (this.chosenPage) return [...this.#choicesFor(this.chosenPage), this.#closeRow];
    if (this.searchedKind) return [...this.#hits(this.searchedKind), this.#closeRow];
    if (this.isShowingJumpTo) return [...this.#jumpToRows, this.#closeRow];

    return uniqBy(
      [
        ...this.#currentPage,
        ...this.#shortcuts,
        ...(this.isEnteringId ? this.#jumpToRows : []),
        ...this.#pagesHere,
        ...this.#hits(),
        ...this.#ownOrganizations,
        ...this.#sharedPages,
        ...this.#ownPages,
        ...this.#jumpToEntry,
      ],
      'key',
    );
  }

  @cached get selected(): MenuRow | undefined {
    return this.rows.find(({ key }) => key === this.selectedKey) ?? this.rows[0];
  }

  /** Said in place of the records that a search has not found. */
  get emptyMessage(): string {
    const kind = this.#kind;
    const text = this.text.trim();
    if (this.isSearching || this.errors.length > 0) return '';

    if (kind && this.rows.length <= 1)
      return text.length > 2 || this.chosenPage ? `No ${searchKind(kind).plural} found` : '...';

    return text && this.rows.length === 0 ? 'Nothing found' : '';
  }

  get isSearching(): boolean {
    return this.#search.searchTask.isRunning;
  }

  /** The answers that did not come, so that their absence does not pass for "none found". */
  get errors() {
    return this.#search.searchTask.serverErrors;
  }

  readonly setText = (text: string): void => {
    this.text = text;
    this.selectedKey = null;
    if (this.isShowingJumpTo) return;

    // Who may not search a kind chooses among their own.
    const { chosenPage } = this;
    const isAllowed = !chosenPage || this.#search.kinds.includes(chosenPage.kind);
    this.#search.searchTask.start(isAllowed ? text : '', this.#kind);
  };

  readonly move = (step: number): void => {
    const current = this.selected ? this.rows.indexOf(this.selected) : 0;
    this.selectedKey = this.rows[clamp(current + step, 0, this.rows.length - 1)]?.key ?? null;
  };

  /** Leads back to the whole menu. */
  readonly widen = (): void => this.#narrow({});

  readonly select = (row: MenuRow | undefined, isInNewWindow = false): void => {
    if (!row?.link) return row?.onSelect?.();

    const router = this.use(Router);
    const address = router.resolve(row.link)?.path;
    if (isInNewWindow && address) window.open(`#${address}`, '_blank', 'noopener');
    else router.navigate(row.link);

    this.props.onClose();
  };

  /** Opens a record whose id was typed. */
  readonly jumpToTask = task(this as FastMenuState, { policy: 'drop' }, function* (type: JumpToType): Flow {
    const id = this.text.trim();
    if (!id) return;

    const { isAdmin, membershipOptions } = this.use(SessionUser);
    const branchIds = membershipOptions.brokerMemberships.map(({ organizationId }) => organizationId);
    const { label, include } = JUMP_TO_OPTIONS[type];
    let link: LinkTarget | undefined;

    try {
      const filter = { id, ...(!isAdmin && branchIds.length > 0 && { broker: branchIds.join(',') }) };
      const [record] = yield* this.use(Store).query(type, { filter, include });
      // The table ties each type to its own record, which the compiler cannot follow through a variable.
      const linkTo = JUMP_TO_OPTIONS[type].linkTo as (found: unknown, app: typeof this.app) => LinkTarget;
      link = record && linkTo(record, this.app);
    } catch {
      link = undefined;
    }

    const router = this.use(Router);
    if (!link || !router.resolve(link)) {
      this.use(FlashMessages).error(`Couldn't find a ${label} with id ${id}!`);
      return;
    }

    router.navigate({ ...link, replace: true });
    this.props.onClose();
  });

  get #closeRow(): MenuRow {
    return { key: 'close', group: 'More', title: 'Close', icon: 'times', onSelect: this.widen };
  }

  get #kind(): SearchKindName | undefined {
    return this.chosenPage?.kind ?? this.searchedKind ?? undefined;
  }

  #narrow({
    page = null,
    kind = null,
    isJumping = false,
    text = '',
  }: {
    page?: SharedPage | null;
    kind?: SearchKindName | null;
    isJumping?: boolean;
    text?: string;
  }): void {
    this.chosenPage = page;
    this.searchedKind = kind;
    this.isShowingJumpTo = isJumping;
    this.setText(text);
  }

  /** The organization's or the record's own name, which tells one shortcut from another. */
  get #organizationHere(): string {
    const { route, label }: Scope = SCOPES[this.#catalog.activeScope];

    return this.use(TitleBar).trail.find(({ link }) => link.to === route)?.label ?? label;
  }

  #pageRow(page: PageOption, group: string): MenuRow {
    const { id, title, icon, link } = page;
    const subtitle = this.#organizationHere;

    return {
      key: `here-${id}`,
      group,
      title,
      subtitle,
      icon,
      link,
      shortcut: { title, subtitle, icon, link },
    };
  }

  get #currentPage(): MenuRow[] {
    const { currentPage } = this.#catalog;
    return currentPage && !this.text.trim() ? [this.#pageRow(currentPage, 'Current Page')] : [];
  }

  get #shortcuts(): MenuRow[] {
    return this.use(Shortcuts)
      .list.filter(({ title, subtitle }) => containsText(`${title} ${subtitle}`, this.text.trim()))
      .map((shortcut: Shortcut) => ({
        ...shortcut,
        key: `shortcut-${shortcut.title}-${shortcut.subtitle}`,
        group: 'Shortcuts',
        icon: shortcut.icon ?? 'star',
        shortcut,
      }));
  }

  /** Without a text, those that are opened most, or else the main ones. */
  get #pagesHere(): MenuRow[] {
    const { activePages, activeScope } = this.#catalog;
    const { usageKey }: Scope = SCOPES[activeScope];
    const mostUsed = usageKey ? new PageUsage(this.use(UiStorage), usageKey).mostUsed(activePages) : [];
    const usual = mostUsed.length > 0 ? mostUsed : activePages.filter((page) => page.isMain);
    const pages = this.text.trim() ? searchPages(activePages, this.text) : usual;

    return pages.map((page) => this.#pageRow(page, `${this.#organizationHere} Options`));
  }

  #hits(only?: SearchKindName): MenuRow[] {
    const { isAdmin, userId } = this.use(SessionUser);
    const masquerade = this.use(Masquerade);

    return this.#search.find(this.text, only).flatMap(({ kind, record }) => {
      const hit = hitRow(kind, record, 'Top Hits');
      if (kind !== 'user' || !isAdmin || record.id === userId) return [hit];

      return [
        hit,
        {
          key: `masquerade-${record.id}`,
          group: 'Top Hits',
          title: `Masquerade as ${record.title}`,
          icon: 'mask',
          isPending: masquerade.isMasqueradingAs(record),
          onSelect: () => masquerade.enterMasqueradeModeTask.start(record.id),
        },
      ];
    });
  }

  get #ownOrganizations(): MenuRow[] {
    return this.use(MembershipOrgGroups)
      .own.filter(({ name }) => containsText(name, this.text.trim()))
      .map(({ key, scope, name, branchName, link }) => ({
        key: `organization-${key}`,
        group: 'My Orgs',
        title: name,
        subtitle: branchName,
        icon: SCOPES[scope].icon,
        link,
      }));
  }

  /** The pages of all organizations and records that the user has access to, each once for every kind that has it. */
  @cached private get allSharedPages(): readonly SharedPage[] {
    const router = this.use(Router);
    const { own } = this.use(MembershipOrgGroups);
    const { userId } = this.use(SessionUser);

    const { kinds } = this.#search;
    const reachable = SCOPES_BY_KIND.filter(
      ([kind, scope]) => scope === 'user' || kinds.includes(kind) || own.some((org) => org.scope === scope),
    );

    const pages = reachable.flatMap(([kind, scope]) => {
      const first = own.find((org) => org.scope === scope) ?? own.find((org) => org.scope === 'branch');
      const params = scope === 'user' ? { user_id: userId ?? '' } : (first?.link.params ?? {});

      return this.#catalog
        .pagesOf(scope, params)
        .map(({ title, icon, link }) => ({ title, icon, kind, link: { to: link.to, query: link.query } }));
    });

    const planPages = kinds.includes('job-production-plan') ? PLAN_PAGES : [];
    return [...pages, ...planPages].filter(({ link }) => link.to && router.hasScreen(link.to));
  }

  get #sharedPages(): MenuRow[] {
    const text = this.text.trim();
    if (!text) return [];

    return this.allSharedPages
      .filter(({ title }) => containsText(title.replaceAll(' ', ''), text.replaceAll(' ', '')))
      .map((page) => ({
        key: `page-${page.kind}-${page.title}`,
        group: 'Pages',
        title: page.title,
        subtitle: `Select ${nounOf(page.kind)}…`,
        icon: page.icon,
        onSelect: () => this.#narrow({ page }),
      }));
  }

  /** The user's own organizations and what was found, each leading to the chosen page. */
  #choicesFor({ kind, link }: SharedPage): MenuRow[] {
    const scope = SCOPES_BY_KIND.find(([each]) => each === kind)?.[1];
    const text = this.text.trim();
    const own = this.use(MembershipOrgGroups)
      .own.filter((org) => org.scope === scope && containsText(org.name, text))
      .map((org) => ({
        key: org.link.to && `${kind}-${idOf(org.link)}`,
        group: 'My Orgs',
        title: org.name,
        subtitle: org.branchName,
        icon: SCOPES[org.scope].icon,
        link: { ...link, params: org.link.params },
      }));
    const found = (text ? this.#search.find(text, kind) : this.#search.all(kind)).map(({ record }) => ({
      ...hitRow(kind, record, searchKind(kind).plural),
      link: { ...link, params: record.link.params },
    }));

    return uniqBy([...own, ...found], 'key');
  }

  get #jumpToRows(): MenuRow[] {
    const id = this.text.trim();
    const targets = JUMP_TO_TYPES.map((type): MenuRow => {
      const { label, icon } = JUMP_TO_OPTIONS[type];

      return {
        key: `jump-to-${type}`,
        group: 'Jump To',
        title: id ? `${label} ${id}` : label,
        icon,
        isPending: this.jumpToTask.runs.some(({ args }) => args[0] === type),
        onSelect: () => this.jumpToTask.start(type),
      };
    });
    const searches = KINDS_BY_NUMBER.map(([kind, title]) => ({
      key: `search-${kind}`,
      group: 'Jump To',
      title,
      icon: searchKind(kind).icon,
      onSelect: () => this.#narrow({ kind, text: this.text }),
    }));

    return [...searches, ...targets];
  }

  get #ownPages(): MenuRow[] {
    const { userId } = this.use(SessionUser);
    const params = { user_id: userId };
    const text = this.text.trim();
    const pages = [
      { title: 'Profile', icon: 'user', link: { to: 'browse.users.show', params } },
      {
        title: 'My Action Items',
        icon: 'action-item',
        link: { to: 'browse.users.show.action-items', params },
      },
      { title: 'Incidents Feed', icon: 'incident', link: { to: 'browse.incidents-feed' } },
    ] as const;

    return pages
      .filter(
        ({ title, link }) =>
          this.use(Router).hasScreen(link.to) && (text.length <= 2 || containsText(title, text)),
      )
      .map((page) => ({ ...page, key: `own-${page.title}`, group: 'My Options' }));
  }

  get #jumpToEntry(): MenuRow[] {
    const isOffered = !this.isEnteringId && containsText('jump to', this.text.trim());
    const open = () => this.#narrow({ isJumping: true });

    return isOffered
      ? [{ key: 'jump-to', group: 'More', title: 'Jump To', icon: 'arrow-right', onSelect: open }]
      : [];
  }
}

/** The innermost id is the record's own. */
const idOf = ({ params = {} }: LinkTarget) => Object.values(params).at(-1);

const nounOf = (kind: SearchKindName) => {
  const noun = kind === 'broker' ? 'branch' : kind.replaceAll('-', ' ');
  return `a ${noun}`;
};

const hitRow = (kind: SearchKindName, { id, title, subtitle, link }: Hit, group: string): MenuRow => ({
  key: `${kind}-${id}`,
  group,
  title: title ?? '',
  subtitle: subtitle ?? (kind === 'user' ? 'User' : undefined),
  icon: searchKind(kind).icon,
  link,
});
