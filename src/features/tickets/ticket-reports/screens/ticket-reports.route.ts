import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';

export class TicketReportsRoute extends Route {
  override modelTask = pagedModelTask(this, 'ticket-report', () => ({
    filter: { broker: this.branchId },
    include: 'ticket-report-type,ticket-report-dispatches',
    sort: '-created-at',
    page: { limit: 5 },
  }));

  get branchId(): string {
    return this.param('branch_id');
  }
}
