import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import { pageTitle } from '@session/layout/title-bar';

export class ReportTypeRoute extends Route {
  override behaviours: Behaviour[] = [pageTitle(() => this.modelTask.value?.name ?? 'Report Type')];

  override modelTask = recordTask(this, 'ticket-report-type', 'ticket_report_type_id');
}
