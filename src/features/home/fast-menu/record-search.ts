import { cached } from '@core/reactive/cached';
import { Admission } from '@core/router/admission';
import type { LinkTarget } from '@core/router/link-target';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { failuresOf, sleep } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { sortByDescending } from '@lib/lists/sort-by';
import { inOneWord } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { SEARCH_KIND_NAMES, type SearchKindName, searchKind, splitKind } from './search-kinds';

const TYPING_PAUSE_MS = 200;

export interface Hit {
  readonly id: string;
  readonly title: Maybe<string>;
  readonly subtitle?: Maybe<string>;
  readonly link: LinkTarget;
  /** The day of a plan or a driver day. */
  readonly startOn?: Maybe<Day>;
  matches?(text: string): boolean;
  /** False if the record lacks some of the fields that the search reads. */
  readonly isWhole?: boolean;
}

interface Entry {
  kind: SearchKindName;
  record: Hit;
  /** The title in the form that `inOneWord` returns. */
  title: string;
  /** Whether the user may open the record's page. The server also sends records with a ticket, such as its supplier. */
  isOpen: boolean;
}

/** Finds records by a few letters. Records that were found once are found again without a request. */
export class RecordSearch extends Service {
  readonly #store = this.use(Store);

  /** The kinds that a plain search covers. */
  @cached get kinds(): readonly SearchKindName[] {
    const user = this.use(SessionUser);
    return SEARCH_KIND_NAMES.filter((kind) => searchKind(kind).isSearchable(user));
  }

  /** Prepared once for each response of the server, so that a keystroke only compares texts. */
  @cached private get entries(): readonly Entry[] {
    const router = this.use(Router);
    const admission = this.use(Admission);

    return SEARCH_KIND_NAMES.flatMap((kind) =>
      this.#loadedRecords(kind).flatMap((record) => {
        const page = router.resolve(record.link);
        const title = inOneWord(record.title ?? '');

        return page ? { kind, record, title, isOpen: admission.admits(page) } : [];
      }),
    );
  }

  /** Returns the loaded records that match the text, and that the user may open. A blank text finds nothing. */
  find(text: string, only?: SearchKindName): Entry[] {
    return this.#matching(text, only).filter(({ isOpen }) => isOpen);
  }

  #matching(text: string, only?: SearchKindName): Entry[] {
    const parts = only ? { kinds: [only], text } : splitKind(this.kinds, text);
    const [whole, rest] = [inOneWord(text), inOneWord(parts.text)];
    if (!whole) return [];

    const fits = ({ record, title }: Entry, wanted: string) =>
      wanted !== '' && (record.matches ? record.matches(wanted) : title.includes(wanted));

    return this.entries.filter(
      (entry) =>
        (only ? entry.kind === only : true) &&
        (fits(entry, whole) || (parts.kinds.includes(entry.kind) && fits(entry, rest))),
    );
  }

  /** Returns the loaded records of a kind that the user may open. */
  all(kind: SearchKindName): Entry[] {
    return this.entries.filter((entry) => entry.kind === kind && entry.isOpen);
  }

  /** Asks the server for records that are not loaded yet. A newer search cancels an older one. */
  readonly searchTask = task(
    this as RecordSearch,
    { policy: 'restartable', captureErrors: true },
    function* (typed: string, only?: SearchKindName): Flow {
      yield* sleep(TYPING_PAUSE_MS);

      const parts = only ? { kinds: [only], text: typed } : splitKind(this.kinds, typed);
      // "cust" may be the beginning of a name as well as the word for customers.
      const { kinds, text } = parts.text.trim() ? parts : { kinds: this.kinds, text: typed };
      if (!text.trim()) return;

      // If the server refuses one kind, the searches for the others go on.
      const [failure] = yield* failuresOf(kinds.map((kind) => this.#query(kind, text.trim())));
      if (failure) throw failure;
    },
  );

  /**
   * Returns the ids of loaded records, which the search need not return again. An address has no room for thousands of ids, so
   * records that match the text come first. Otherwise the server would fill its page with them.
   */
  loadedIds(kind: SearchKindName, text: string): string[] {
    // A record that came with another one may lack the fields that the menu shows. It must be loaded, so its id is not listed
    // here.
    const idsOf = (entries: readonly Entry[]) =>
      entries.flatMap(({ record }) => (record.isWhole === false ? [] : record.id));

    const loaded = this.entries.filter((entry) => entry.kind === kind);
    return [...new Set([...idsOf(this.#matching(text, kind)), ...idsOf(loaded)])];
  }

  #query(kind: SearchKindName, text: string) {
    const { textFilter, filter, include, fields, limit } = searchKind(kind);
    const loadedIds = this.loadedIds(kind, text);

    return this.use(QueryAll).perform(`quick-menu.search.${kind}`, {
      filter: {
        ...textFilter(text),
        ...filter?.(this.app),
        ...(loadedIds.length > 0 && { 'not-id': kind === 'material-type' ? loadedIds : loadedIds.join(',') }),
      },
      include,
      fields,
      ...(limit && { page: { limit }, loadSinglePage: true }),
    });
  }

  /** The newest day comes first. After midnight, yesterday's plans are still loaded, and Enter would open one of them. */
  #loadedRecords(kind: SearchKindName): readonly Hit[] {
    return sortByDescending<Hit>(this.#store.peekAll(`quick-menu.search.${kind}`), 'startOn');
  }
}
