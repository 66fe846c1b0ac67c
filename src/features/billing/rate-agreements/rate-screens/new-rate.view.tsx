import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { RateForm } from '../rates/rate-form';
import { NewRateRoute } from './new-rate.route';

export const NewRateView = routeView(NewRateRoute, ({ modelTask }) => (
  <PageLayout title="New Rate" icon="rate" width="narrow">
    <Loaded from={modelTask}>{(rate) => <RateForm rate={rate} />}</Loaded>
  </PageLayout>
));
