import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { CustomerVendorForm } from '../customer-vendor-form';
import { CustomerTruckerRoute } from './customer-trucker.route';
import { EditCustomerTruckerRoute } from './edit-customer-trucker.route';

export const EditCustomerTruckerView = routeView(EditCustomerTruckerRoute, ({ route, modelTask }) => (
  <PageLayout
    title={route.enclosing(CustomerTruckerRoute).modelTask.value?.trucker?.companyName ?? 'Trucker'}
    icon="trucker"
    width="narrow"
  >
    <Loaded from={modelTask}>{(vendor) => <CustomerVendorForm vendor={vendor} />}</Loaded>
  </PageLayout>
));
