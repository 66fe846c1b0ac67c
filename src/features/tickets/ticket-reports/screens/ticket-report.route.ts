import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import { pageTitle } from '@session/layout/title-bar';

export class TicketReportRoute extends Route {
  override behaviours: Behaviour[] = [pageTitle(() => this.modelTask.value?.fileName ?? 'Ticket Report')];

  override modelTask = recordTask(this, 'ticket-report', 'ticket_report_id', {
    include: 'ticket-report-type,ticket-report-dispatches',
  });
}
