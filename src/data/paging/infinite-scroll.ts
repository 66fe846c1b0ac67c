import type { Owner } from '@core/services/owner';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import type { Query } from '../server/query';
import { PagedModelTask } from './paged-model-task';

/** Loads the list of a view page by page. The view starts it. For the list of a route, use `pagedModelTask`. */
export class InfiniteScroll<Name extends RecordName> extends PagedModelTask<Name> {
  private query: Query = {};

  constructor(owner: Owner, type: Name) {
    super(owner, type, () => this.query, { keepsPageSize: true });
  }

  /** Loads the first page of a new query, with `page.limit` as the page size. If it fails, `errors` shows why. */
  override start(query: Query = {}): void {
    this.query = query;
    super.start();
  }

  /** Like `start`, for a task that must wait for the first page. */
  loadFirstPage(query: Query = {}): Run<readonly RecordOf<Name>[]> {
    this.start(query);
    return this.wait();
  }
}
