import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { CustomerForm } from '../customer-form';
import { NewCustomerRoute } from './new-customer.route';

export const NewCustomerView = routeView(NewCustomerRoute, ({ modelTask }) => (
  <PageLayout title="New Customer" icon="customer" width="narrow">
    <Loaded from={modelTask}>{(records) => <CustomerForm {...records} />}</Loaded>
  </PageLayout>
));
