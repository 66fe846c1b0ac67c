import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

export class ReportTypeRoute extends Route {
  override behaviours: Behaviour[] = [pageTitle(() => this.modelTask.value?.name ?? 'Report Type')];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('ticket-report-type', this.param('ticket_report_type_id'), {
      reload: true,
    }),
  );
}
