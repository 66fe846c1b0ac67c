import { routeView } from '@core/router/route-view';
import { BranchRoute } from '@session/perspectives/branch-route';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { TruckerApplicationForm } from '../trucker-application-form';
import { NewTruckerRoute } from './new-trucker.route';

export const NewTruckerView = routeView(NewTruckerRoute, ({ route }) => (
  <PageLayout title="New Trucker" icon="trucker" width="narrow">
    <Loaded from={route.enclosing(BranchRoute).modelTask}>
      {(branch) => <TruckerApplicationForm brokerId={branch.id} />}
    </Loaded>
  </PageLayout>
));
