import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { questionTo } from '@features/communications/assistant/hey-brivo';
import { PageCatalog } from '@features/shell/page-catalog/page-catalog';
import { uniqBy } from '@lib/lists/uniq';
import { clamp } from '@lib/numbers/arithmetic';
import { containsText } from '@lib/text/search';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { SessionUser } from '@session/user/session-user';
import { followResult } from './follow-result';
import { randomHint } from './hints';
import { IdJump } from './id-jump';
import { isTitled } from './is-titled';
import { JUMP_TO_OPTIONS, JUMP_TO_TYPES, type JumpToType } from './jump-to-options';
import type { MenuRow } from './menu-row';
import { RecordSearch } from './record-search';
import { hitRows } from './rows/hits';
import { ownOrganizations, ownPages } from './rows/own-rows';
import { PagesHere } from './rows/pages-here';
import { preferenceRows } from './rows/preferences';
import { type SharedPage, SharedPages } from './rows/shared-pages';
import { nounOf, type SearchKindName, searchKind } from './search-kinds';

const KINDS_BY_NUMBER = [
  ['material-transaction', 'Material Transaction Ticket Number'],
  ['job-production-plan', 'Job Production Plan By Job Number'],
  ['material-mix-design', 'Mix Design By Mix Component ID'],
] as const;

const MIN_QUESTION_WORDS = 3;

/** The part of the menu that is open, such as the preferences. The search finds only rows of that part. */
type Place =
  | { at: 'everything' | 'ids' | 'preferences' }
  /** A page was chosen, and its record is next. */
  | { at: 'page'; page: SharedPage }
  | { at: 'kind'; kind: SearchKindName }
  | { at: 'assistant'; question: string };

const EVERYTHING: Place = { at: 'everything' };

/** Text that begins with "Hey Brivo" belongs to the assistant. */
function placeFor(text: string): Place {
  const question = questionTo(text);
  return question === undefined ? EVERYTHING : { at: 'assistant', question };
}

export interface FastMenuProps {
  initialText: string;
  onClose: () => void;
}

export class FastMenuState extends ViewState<FastMenuProps> {
  @tracked accessor text = this.props.initialText;
  /** The key of the highlighted row. Null stands for the first row. */
  @tracked accessor selectedKey: string | null = null;
  @tracked accessor place: Place = placeFor(this.props.initialText);

  readonly #search = this.use(RecordSearch);

  /** Starts a new search. The search service outlives the menu, and might still show an old failure. */
  override setUp(): void {
    this.#search.searchTask.start(this.place.at === 'everything' ? this.text : '');
    this.#learnTitles();
  }

  /** Translates the titles of rows that were not shown yet, so that the search finds them in the reader's language too. */
  #learnTitles(): void {
    const { app } = this;
    const rows = [
      ...this.use(PageCatalog).activePages,
      ...this.use(SharedPages).all,
      ...ownPages(app, ''),
      ...preferenceRows(app, ''),
    ];

    this.use(GoogleTranslate).learnTitles(rows.map((row) => row.title));
  }

  /** Whether the text is an id. The rows for ids then stand above all others. */
  get isEnteringId(): boolean {
    return this.place.at === 'ids' || /^\s*\d+\s*$/.test(this.text);
  }

  get isNarrowed(): boolean {
    return this.place.at !== 'everything';
  }

  /** Cached while the menu stays in one place, so that the hint does not change while the user reads it. */
  @cached get placeholder(): string {
    const { place } = this;
    if (place.at === 'page') return `Select ${nounOf(place.page.kind)} for ${place.page.title}…`;
    if (place.at === 'kind') return `Find ${searchKind(place.kind).plural}…`;
    if (place.at === 'preferences') return 'Find a preference…';

    return place.at === 'ids' ? 'Enter ID...' : randomHint();
  }

  @cached get rows(): readonly MenuRow[] {
    const { app, place } = this;
    const text = this.text.trim();

    if (place.at === 'page') return [...this.use(SharedPages).choicesFor(place.page, text), this.#closeRow];
    if (place.at === 'kind')
      return [...hitRows(app, text, place.kind), this.#closeRow, ...this.#assistantRow(text)];
    if (place.at === 'ids') return [...this.#idRows(text), this.#closeRow];
    if (place.at === 'preferences') return [...preferenceRows(app, text), this.#closeRow];

    const here = this.use(PagesHere);

    return uniqBy(
      [
        ...here.current(text),
        ...here.shortcuts(text),
        ...(this.isEnteringId ? this.#idRows(text) : []),
        ...here.matching(text),
        ...this.use(SharedPages).matching(text, (page) => this.#goTo({ at: 'page', page })),
        ...hitRows(app, text),
        ...ownOrganizations(app, text),
        ...ownPages(app, text),
        ...this.#assistantRow(text),
        ...(text ? preferenceRows(app, text) : []),
        ...this.#submenuRows(text),
      ],
      'key',
    );
  }

  @cached get selected(): MenuRow | undefined {
    return this.rows.find(({ key }) => key === this.selectedKey) ?? this.rows[0];
  }

  /** The text if a search has found no records. */
  get emptyMessage(): string {
    const kind = this.#kind;
    const text = this.text.trim();
    if (this.isSearching || this.errors.length > 0) return '';

    const hasFound = this.rows.some(({ group }) => group !== 'More');
    if (kind && !hasFound) {
      const hasLooked = text.length > (this.place.at === 'page' ? 0 : 2);
      return hasLooked ? `No ${searchKind(kind).plural} found` : '...';
    }

    return text && !hasFound ? 'Nothing found' : '';
  }

  get isSearching(): boolean {
    return this.#search.searchTask.isRunning;
  }

  /** The failures of the searches. Without them, a failure would look like "none found". */
  get errors() {
    return this.#search.searchTask.serverErrors;
  }

  readonly setText = (text: string): void => {
    this.text = text;
    this.selectedKey = null;

    const { place } = this;
    if (place.at === 'everything') this.place = placeFor(text);
    if (place.at === 'ids' || place.at === 'preferences' || this.place.at === 'assistant') return;

    // A user who may not search for this kind chooses among their own records. So no text is sent to the server.
    const isAllowed = place.at !== 'page' || this.#search.kinds.includes(place.page.kind);
    this.#search.searchTask.start(isAllowed ? text : '', this.#kind);
  };

  readonly move = (step: number): void => {
    const current = this.selected ? this.rows.indexOf(this.selected) : 0;
    this.selectedKey = this.rows[clamp(current + step, 0, this.rows.length - 1)]?.key ?? null;
  };

  /** Leads back to the whole menu. */
  readonly widen = (): void => this.#goTo(EVERYTHING);

  readonly select = (row: MenuRow | undefined, isInNewWindow = false): void => {
    if (!row?.link) return row?.onSelect?.();

    followResult(this, row.link, isInNewWindow);
    this.props.onClose();
  };

  readonly #jumpTask = task(this as FastMenuState, { policy: 'drop' }, function* (type: JumpToType): Flow {
    if (yield* this.use(IdJump).jumpTask.perform(type, this.text)) this.props.onClose();
  });

  get #kind(): SearchKindName | undefined {
    const { place } = this;
    if (place.at === 'kind') return place.kind;

    return place.at === 'page' ? place.page.kind : undefined;
  }

  #goTo(place: Place, text = ''): void {
    this.place = place;
    this.setText(text);
  }

  get #closeRow(): MenuRow {
    return { key: 'close', group: 'More', title: 'Close', icon: 'times', onSelect: this.widen };
  }

  /** Offers to ask the assistant. The text must look like a question: it ends in "?" or has more words than a name. */
  #assistantRow(text: string): MenuRow[] {
    const isQuestion = text.endsWith('?') || text.split(/\s+/).length >= MIN_QUESTION_WORDS;
    if (!isQuestion && !containsText('hey brivo', text)) return [];

    return [
      {
        key: 'hey-brivo',
        group: 'More',
        title: 'Hey Brivo',
        subtitle: text ? `Ask “${text}”` : 'Ask the assistant',
        icon: 'stars',
        onSelect: () => (this.place = { at: 'assistant', question: text }),
      },
    ];
  }

  #idRows(id: string): MenuRow[] {
    const jump = this.use(IdJump);
    const targets = JUMP_TO_TYPES.map((type): MenuRow => {
      const { label, icon } = JUMP_TO_OPTIONS[type];

      return {
        key: `jump-to-${type}`,
        group: 'Jump To',
        title: id ? `${label} ${id}` : label,
        icon,
        isPending: jump.isJumpingTo(type),
        onSelect: () => this.#jumpTask.start(type),
      };
    });
    const user = this.use(SessionUser);
    const searches = KINDS_BY_NUMBER.filter(([kind]) => {
      const { isSearchable, isOpenTo = isSearchable } = searchKind(kind);
      return isOpenTo(user);
    }).map(([kind, title]) => ({
      key: `search-${kind}`,
      group: 'Jump To',
      title,
      icon: searchKind(kind).icon,
      onSelect: () => this.#goTo({ at: 'kind', kind }, this.text),
    }));

    return [...searches, ...targets];
  }

  #submenuRows(text: string): MenuRow[] {
    const preferences: MenuRow = {
      key: 'preferences',
      group: 'More',
      title: 'Preferences',
      icon: 'settings',
      onSelect: () => this.#goTo({ at: 'preferences' }),
    };
    const jumpTo: MenuRow = {
      key: 'jump-to',
      group: 'More',
      title: 'Jump To',
      icon: 'arrow-right',
      onSelect: () => this.#goTo({ at: 'ids' }),
    };

    return [
      ...(['Settings', 'Preferences'].some((title) => isTitled(this.app, title, text)) ? [preferences] : []),
      ...(!this.isEnteringId && isTitled(this.app, 'Jump To', text) ? [jumpTo] : []),
    ];
  }
}
