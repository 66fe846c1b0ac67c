import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { SiteForm } from '../site-form';
import { EditSiteRoute } from './edit-site.route';

export const EditSiteView = routeView(EditSiteRoute, ({ modelTask }) => (
  <PageLayout title="Edit Material Site" icon="material-site" width="narrow">
    <Loaded from={modelTask}>{(site) => <SiteForm site={site} />}</Loaded>
  </PageLayout>
));
