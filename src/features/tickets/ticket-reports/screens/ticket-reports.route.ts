import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';

export const LISTED_INCLUDES = 'ticket-report-type,ticket-report-dispatches';

export class TicketReportsRoute extends Route {
  override modelTask = pagedModelTask(this, 'ticket-report', () => ({
    filter: { broker: this.branchId },
    include: LISTED_INCLUDES,
    sort: '-created-at',
    page: { limit: 5 },
  }));

  get branchId(): string {
    return this.param('branch_id');
  }
}
