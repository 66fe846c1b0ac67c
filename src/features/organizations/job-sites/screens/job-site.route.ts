import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

/** Loads the job site once for its page and for the screens beneath it. */
export class JobSiteRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `Job Site #${this.param('job_site_id')}`,
      () => this.modelTask.value?.name ?? 'Job Site',
    ),
  ];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('job-site', this.param('job_site_id'), { reload: true }),
  );
}
