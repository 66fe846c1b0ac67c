import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { InfiniteScroll } from '@data/paging/infinite-scroll';
import { poll } from '@data/polling/poll';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';

const POLL_MS = 60_000;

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

/** Brings an organization's items into the store, page by page, and keeps them fresh. */
export class ActionItemsLoader extends ViewState<{ filter: object }> {
  readonly pages = new InfiniteScroll(this, 'action-item');

  /** Whatever has changed is on the first page, so a pass asks for no other. */
  private readonly pollForActionItemsTask = task(this, { policy: 'drop' }, function* (): Flow {
    yield* poll(this, { every: POLL_MS }, () => this.use(Store).query('action-item', this.query));
  });

  override setUp(): void {
    this.watch(
      () => JSON.stringify(this.props.filter),
      () => this.pages.start(this.query),
    );
    this.pollForActionItemsTask.start();
  }

  private get query(): Query {
    return { ...QUERY, filter: this.props.filter };
  }
}
