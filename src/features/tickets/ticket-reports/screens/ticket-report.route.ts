import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

export class TicketReportRoute extends Route {
  override behaviours: Behaviour[] = [pageTitle(() => this.modelTask.value?.fileName ?? 'Ticket Report')];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('ticket-report', this.param('ticket_report_id'), {
      include: 'ticket-report-type,ticket-report-dispatches',
      reload: true,
    }),
  );
}
