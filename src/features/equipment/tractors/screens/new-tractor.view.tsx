import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { TractorForm } from '../tractor-form';
import { NewTractorRoute } from './tractor-pages.route';

export const NewTractorView = routeView(NewTractorRoute, ({ modelTask }) => (
  <PageLayout title="New Tractor" icon="tractor" width="narrow">
    <Loaded from={modelTask}>{(tractor) => <TractorForm tractor={tractor} />}</Loaded>
  </PageLayout>
));
