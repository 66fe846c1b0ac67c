import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';
import { InfiniteScroll } from '@data/paging/infinite-scroll';
import { sortByCharacterCode, sortByDescending } from '@lib/lists/sort-by';
import { isPresent } from '@lib/values/presence';
import type { GlossaryTerm } from '@records/content/glossary-term';
import { SessionUser } from '@session/user/session-user';

const PAGE_SIZE = 20;
const SHORTEST_SEARCH = 3;

export interface GlossaryListOptions {
  /** Lets administrators change the terms. */
  allowEditing?: boolean;
  minimumSimilarity?: number;
}

export class GlossaryListState extends ViewState<GlossaryListOptions> {
  readonly pages = new InfiniteScroll(this, 'glossary-term');

  @tracked accessor searchTerm = '';
  /** The open term. */
  @tracked accessor selectedId: string | undefined;
  /** The glossary is being read aloud, term after term. */
  @tracked accessor isPlayingAll = false;

  @tracked private accessor added: readonly GlossaryTerm[] = [];
  @tracked private accessor deletedIds: readonly string[] = [];

  override setUp(): void {
    this.watch(() => this.similar, this.load);
  }

  get canEdit(): boolean {
    return this.props.allowEditing === true && this.use(SessionUser).isAdmin;
  }

  /**
   * The filter that finds terms of a similar meaning. With only one or two letters, there is no filter and all terms are listed.
   */
  private get similar(): string | undefined {
    const { minimumSimilarity = 0.7 } = this.props;

    return this.searchTerm.length >= SHORTEST_SEARCH ? `${this.searchTerm}|${minimumSimilarity}` : undefined;
  }

  get terms(): readonly GlossaryTerm[] {
    const listed = [...new Set([...this.added, ...(this.pages.value ?? [])])];
    const terms = listed.filter(({ id }) => !this.deletedIds.includes(id));
    if (this.similar) return sortByDescending(terms, 'similarity');

    return sortByCharacterCode(
      terms.filter(({ definition }) => this.canEdit || isPresent(definition)),
      'term',
    );
  }

  private get recordedTerms(): GlossaryTerm[] {
    return this.terms.filter(({ audioUrl }) => isPresent(audioUrl));
  }

  get canPlay(): boolean {
    return this.recordedTerms.length > 0;
  }

  private readonly load = (similar: string | undefined): void => {
    this.added = [];
    this.pages.start({
      filter: similar ? { similar } : {},
      sort: 'term',
      page: { limit: PAGE_SIZE },
    });
  };

  readonly afterCreate = (term: GlossaryTerm): void => {
    this.added = [term, ...this.added];
    this.selectedId = term.id;
  };

  readonly afterDelete = ({ id }: GlossaryTerm): void => {
    this.deletedIds = [...this.deletedIds, id];
  };

  toggle(id: string): void {
    this.selectedId = this.selectedId === id ? undefined : id;
  }

  readonly startPlayingAll = (): void => {
    this.isPlayingAll = true;
    this.selectedId = this.recordedTerms[0]?.id;
  };

  readonly stopPlayingAll = (): void => {
    this.isPlayingAll = false;
    this.selectedId = undefined;
  };

  readonly selectNext = (): void => {
    if (!this.isPlayingAll) return;

    const terms = this.recordedTerms;
    const next = terms[terms.findIndex(({ id }) => id === this.selectedId) + 1];
    if (next) this.selectedId = next.id;
    else this.stopPlayingAll();
  };
}
