import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { JobSiteForm } from '../job-site-form';
import { EditJobSiteRoute } from './edit-job-site.route';

export const EditJobSiteView = routeView(EditJobSiteRoute, ({ modelTask }) => (
  <PageLayout title="Edit Job Site" icon="job-site" width="narrow">
    <Loaded from={modelTask}>{(site) => <JobSiteForm site={site} />}</Loaded>
  </PageLayout>
));
