import { routeView } from '@core/router/route-view';
import { BranchRoute } from '@session/perspectives/branch-route';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { CustomerForm } from '../customer-form';
import { NewCustomerRoute } from './new-customer.route';

export const NewCustomerView = routeView(NewCustomerRoute, ({ route }) => (
  <PageLayout title="New Customer" icon="customer" width="narrow">
    <Loaded from={route.enclosing(BranchRoute).modelTask}>
      {(branch) => <CustomerForm brokerId={branch.id} />}
    </Loaded>
  </PageLayout>
));
