import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { SiteForm } from '../site-form';
import { NewSiteRoute } from './new-site.route';

export const NewSiteView = routeView(NewSiteRoute, ({ modelTask }) => (
  <PageLayout title="New Material Site" icon="material-site" width="narrow">
    <Loaded from={modelTask}>{(site) => <SiteForm site={site} />}</Loaded>
  </PageLayout>
));
