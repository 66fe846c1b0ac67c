import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { TruckerApplicationForm } from '../trucker-application-form';
import { NewTruckerRoute } from './new-trucker.route';

export const NewTruckerView = routeView(NewTruckerRoute, ({ route, modelTask }) => (
  <PageLayout title="New Trucker" icon="trucker" width="narrow">
    <Loaded from={modelTask}>
      {(vendor) => <TruckerApplicationForm brokerId={route.param('branch_id')} vendor={vendor} />}
    </Loaded>
  </PageLayout>
));
