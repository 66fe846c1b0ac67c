import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { RateForm } from '../rates/rate-form';
import { EditRateRoute } from './edit-rate.route';

export const EditRateView = routeView(EditRateRoute, ({ modelTask }) => (
  <PageLayout title="Edit Rate" icon="rate" width="narrow">
    <Loaded from={modelTask}>{(rate) => <RateForm rate={rate} />}</Loaded>
  </PageLayout>
));
