import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { JobSiteForm } from '../job-site-form';
import { NewJobSiteRoute } from './new-job-site.route';

export const NewJobSiteView = routeView(NewJobSiteRoute, ({ modelTask }) => (
  <PageLayout title="New Job Site" icon="job-site" width="narrow">
    <Loaded from={modelTask}>{(site) => <JobSiteForm site={site} />}</Loaded>
  </PageLayout>
));
