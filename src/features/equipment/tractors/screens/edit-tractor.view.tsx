import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { TractorForm } from '../tractor-form';
import { EditTractorRoute } from './tractor-pages.route';

export const EditTractorView = routeView(EditTractorRoute, ({ modelTask }) => (
  <PageLayout title="Edit Tractor" icon="tractor" width="narrow">
    <Loaded from={modelTask}>{(tractor) => <TractorForm tractor={tractor} />}</Loaded>
  </PageLayout>
));
