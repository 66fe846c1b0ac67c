import type { Owner } from '@core/services/owner';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import type { Query } from '../server/query';
import { PagedModelTask } from './paged-model-task';

/** The pager of a list that is part of a view, where a route would use `pagedModelTask`. Its owner says when it starts. */
export class InfiniteScroll<Name extends RecordName> extends PagedModelTask<Name> {
  private query: Query = {};

  constructor(owner: Owner, type: Name) {
    super(owner, type, () => this.query, { keepsPageSize: true });
  }

  /** Starts over with a query, whose `page.limit` is the page size. A failure shows in `errors`. */
  override start(query: Query = {}): void {
    this.query = query;
    super.start();
  }

  /** Like `start`, for a task that goes on once the page is in. */
  loadFirstPage(query: Query = {}): Run<readonly RecordOf<Name>[]> {
    this.start(query);
    return this.wait();
  }
}
