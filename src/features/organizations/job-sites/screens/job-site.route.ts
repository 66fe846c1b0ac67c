import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import { pageTitle } from '@session/layout/title-bar';

/** Loads the job site once for its page and for the screens beneath it. */
export class JobSiteRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `Job Site #${this.param('job_site_id')}`,
      () => this.modelTask.value?.name ?? 'Job Site',
    ),
  ];

  override modelTask = recordTask(this, 'job-site', 'job_site_id');
}
