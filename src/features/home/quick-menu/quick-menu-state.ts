import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { FastMenu } from '@features/shell/fast-menu/fast-menu';
import { MembershipOrgGroups } from '@features/shell/page-catalog/membership-org-groups';
import { PageCatalog } from '@features/shell/page-catalog/page-catalog';
import { type ScopeName, SCOPES } from '@features/shell/page-catalog/scopes';
import { uniqBy } from '@lib/lists/uniq';
import { clamp } from '@lib/numbers/arithmetic';
import { containsText } from '@lib/text/search';
import { TitleBar } from '@session/layout/title-bar';
import { followResult } from '../fast-menu/follow-result';
import { IdJump } from '../fast-menu/id-jump';
import { JUMP_TO_OPTIONS, JUMP_TO_TYPES, type JumpToType } from '../fast-menu/jump-to-options';
import { RecordSearch } from '../fast-menu/record-search';
import { type SearchKindName, searchKind } from '../fast-menu/search-kinds';
import { EXTRA_PAGES, optionsOf, type QuickOption, type QuickRow } from './quick-row';

const SCOPES_OF: Partial<Record<SearchKindName, ScopeName>> = {
  broker: 'branch',
  customer: 'customer',
  trucker: 'trucker',
  'material-supplier': 'materialSupplier',
  project: 'branch-project',
  user: 'user',
};

const PEOPLE_AND_COMPANIES: readonly SearchKindName[] = [
  'broker',
  'customer',
  'trucker',
  'user',
  'trucker-shift-set',
];

const WORK_AND_MATERIALS: readonly SearchKindName[] = [
  'job-production-plan',
  'material-type',
  'material-site',
  'material-supplier',
  'project',
];

export interface QuickMenuProps {
  /** The text that is in the search field at first. */
  initialText?: string;
  onClose: () => void;
}

export class QuickMenuState extends ViewState<QuickMenuProps> {
  @tracked accessor text = '';
  /** Both count from 0. If a row is fixed, `row` counts its pages. */
  @tracked accessor row = 0;
  @tracked accessor column = 0;
  /** The row that a colon after its title has fixed. */
  @tracked accessor fixed: QuickRow | null = null;
  /** The text with which the user has chosen the fixed row. It may be shorter than the row's title, such as "acme:". */
  @tracked private accessor fixedBy = '';
  @tracked accessor isFindingTicket = false;

  readonly #search = this.use(RecordSearch);

  override setUp(): void {
    this.#search.searchTask.start('');

    // Enters the name first. Otherwise, a colon after it would fix the row that was there before.
    const { initialText = '' } = this.props;
    this.setText(initialText.replace(/:.*/, ''));
    this.setText(initialText);
  }

  get isSearching(): boolean {
    return this.#search.searchTask.isRunning;
  }

  get errors() {
    return this.#search.searchTask.serverErrors;
  }

  @cached get rows(): readonly QuickRow[] {
    if (this.fixed) return [this.fixed];

    const text = this.text.trim();
    const hits = this.#search.find(text).map(({ kind, record }): QuickRow & { kind: SearchKindName } => ({
      kind,
      key: `${SCOPES_OF[kind] ?? kind}-${record.id}`,
      subject: [kind, record.id],
      title: record.title ?? '',
      subtitle: record.subtitle,
      icon: searchKind(kind).icon,
      link: record.link,
      // People of a developer see a project's pages under their own organization.
      scope: record.link.to === SCOPES['developer-project'].route ? 'developer-project' : SCOPES_OF[kind],
      extraPages: EXTRA_PAGES[kind],
    }));
    const groups = this.use(MembershipOrgGroups);
    const own = groups.own
      .filter(({ name }) => containsText(name, text))
      .map((org): QuickRow => {
        const { key, scope, name, link } = org;
        const subject = [scope, key.slice(scope.length + 1)] as const;
        const subtitle = groups.subtitleOf(org);

        return { key, subject, title: name, subtitle, icon: SCOPES[scope].icon, link, scope };
      });

    const found = (kinds: readonly SearchKindName[]) =>
      kinds.flatMap((kind) => hits.filter((hit) => hit.kind === kind));

    return uniqBy(
      [
        ...this.#inView(text),
        ...found(PEOPLE_AND_COMPANIES),
        ...own,
        ...found(WORK_AND_MATERIALS),
        ...this.#commands(text),
      ],
      'key',
    );
  }

  /** The organization, or its project or site, whose pages are open. */
  #inView(text: string): QuickRow[] {
    const scope = this.use(PageCatalog).activeScope;
    if (scope === 'home' || scope === 'admin' || scope === 'user') return [];

    const { route, icon } = SCOPES[scope];
    const level = this.use(TitleBar).trail.find(({ link }) => link.to === route);
    if (!level || !containsText(level.label, text)) return [];

    const id = this.use(Router).resolve(level.link)?.path.split('/').at(-1) ?? '';
    return [
      { key: `${scope}-${id}`, subject: [scope, id], title: level.label, icon, link: level.link, scope },
    ];
  }

  /** The cells of a row. A fixed one shows all of its pages, narrowed by what follows the colon. */
  options(row: QuickRow): QuickOption[] {
    if (row !== this.fixed) return optionsOf(this.app, row);

    const typed = this.#detailOf(row, this.text) ?? '';
    const options = optionsOf(this.app, row, typed.replace(/:$/, '').trim());
    // A colon after a page's title chooses that page alone. Without it, the same text may also match longer titles.
    const named = options.filter(({ title }) => typed === `${title}:`);

    return named.length > 0 ? named : options;
  }

  /**
   * Returns the text after the colon that fixes the row. If the title itself has a colon, the user may still be typing the title.
   */
  #detailOf({ title }: QuickRow, text: string): string | undefined {
    if (text.startsWith(`${title}:`)) return text.slice(title.length + 1);

    const isDetail = text.startsWith(this.fixedBy) && !containsText(title, text);
    return isDetail ? text.slice(this.fixedBy.length) : undefined;
  }

  @cached get selectedRow(): QuickRow | undefined {
    return this.fixed ?? this.rows[this.row];
  }

  @cached get selectedOption(): QuickOption | undefined {
    const { selectedRow } = this;
    return selectedRow && this.options(selectedRow)[this.fixed ? this.row : this.column];
  }

  readonly setText = (text: string): void => {
    if (text === this.text) return;

    const highlighted = this.selectedRow;
    const colons = text.split(':').length - 1;
    const isStillFixed = this.fixed && this.#detailOf(this.fixed, text) !== undefined;

    if (!isStillFixed) {
      this.fixed = (text.endsWith(':') || colons === 2) && highlighted?.link ? highlighted : null;
      this.fixedBy = this.fixed?.title.includes(':') ? text : text.slice(0, text.indexOf(':') + 1);
    }
    this.text = text;
    this.row = 0;
    this.column = 0;
    if (!this.fixed) this.#search.searchTask.start(text);
  };

  /** Writes the row's title and a colon, which fixes the row. The second time, it does the same for the page. */
  readonly fix = (): void => {
    const { fixed, selectedRow, selectedOption } = this;
    if (fixed) this.setText(`${fixed.title}:${selectedOption ? `${selectedOption.title}:` : ''}`);
    else if (selectedRow?.link) this.setText(`${selectedRow.title}:`);
  };

  /** Leaves only the fixed row's title and its colon. */
  readonly clearDetail = (): void => {
    if (this.fixed) this.setText(`${this.fixed.title}:`);
  };

  readonly moveRow = (step: number): void => {
    const count = this.fixed ? this.options(this.fixed).length : this.rows.length;
    this.row = clamp(this.row + step, 0, Math.max(0, count - 1));
    this.moveColumn(0);
  };

  readonly moveColumn = (step: number): void => {
    if (this.fixed || !this.selectedRow) return;
    this.column = clamp(this.column + step, 0, Math.max(0, this.options(this.selectedRow).length - 1));
  };

  readonly open = (isInNewWindow = false): void => {
    const { selectedRow, selectedOption } = this;
    if (selectedRow?.onSelect) return selectedRow.onSelect();
    if (!selectedOption) return;

    followResult(this, selectedOption.link, isInNewWindow);
    this.props.onClose();
  };

  readonly #jumpTask = task(this as QuickMenuState, { policy: 'drop' }, function* (type: JumpToType): Flow {
    if (yield* this.use(IdJump).jumpTask.perform(type, this.text)) this.props.onClose();
  });

  #commands(text: string): QuickRow[] {
    const targets = /^\d+$/.test(text) ? JUMP_TO_TYPES : [];

    return [
      {
        key: 'hey-brivo',
        title: 'Hey Brivo',
        icon: 'stars',
        onSelect: () => {
          this.props.onClose();
          this.use(FastMenu).open('Hey Brivo');
        },
      },
      {
        key: 'find-ticket',
        title: 'Find By Ticket Number',
        icon: 'material-transaction',
        onSelect: () => (this.isFindingTicket = !this.isFindingTicket),
      },
      ...targets.map((type) => ({
        key: `jump-to-${type}`,
        title: `${JUMP_TO_OPTIONS[type].label} ${text}`,
        icon: JUMP_TO_OPTIONS[type].icon,
        onSelect: () => this.#jumpTask.start(type),
      })),
    ];
  }
}
