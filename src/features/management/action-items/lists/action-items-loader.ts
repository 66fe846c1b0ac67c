import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { InfiniteScroll } from '@data/paging/infinite-scroll';
import { startPoll } from '@data/polling/poll';
import type { Query } from '@data/server/query';

const POLL_MS = 60_000;
const PASSES_PER_FULL_LOAD = 10;

const QUERY = {
  sort: '-updated-at',
  page: { limit: 20 },
  include: [
    'comments',
    'comments.file-attachments',
    'comments.created-by',
    'created-by',
    'file-attachments',
    'responsible-person',
    'responsible-organization',
    'action-item-line-items',
    'action-item-line-items.responsible-person',
    'action-item-team-members',
    'action-item-team-members.user',
    'project',
    'meeting',
    'incident',
    'source',
    'root-cause',
  ],
} satisfies Query;

/** Loads an organization's action items page by page, and keeps them up to date. */
export class ActionItemsLoader extends ViewState<{ filter: object }> {
  readonly pages = new InfiniteScroll(this, 'action-item');

  override setUp(): void {
    this.watch(
      () => JSON.stringify(this.props.filter),
      () => this.pages.start(this.query),
    );

    // Refreshes the list. Most passes load only the first page, because changed items move there. Now and then, a pass loads all pages,
    // to find items that have left the list.
    let pass = 0;
    startPoll(this, { every: POLL_MS }, () => {
      const isWhole = ++pass % PASSES_PER_FULL_LOAD === 0;
      const limit = Math.max(QUERY.page.limit, isWhole ? (this.pages.value?.length ?? 0) : 0);

      return this.use(QueryAll).perform('action-item', {
        ...this.query,
        page: { limit },
        loadSinglePage: true,
      });
    });
  }

  private get query(): Query {
    return { ...QUERY, filter: this.props.filter };
  }
}
