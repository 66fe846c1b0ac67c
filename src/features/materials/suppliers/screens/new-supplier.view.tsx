import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { SupplierForm } from '../supplier-form';
import { NewSupplierRoute } from './new-supplier.route';

export const NewSupplierView = routeView(NewSupplierRoute, ({ modelTask }) => (
  <PageLayout title="New Material Supplier" icon="material-supplier" width="narrow">
    <Loaded from={modelTask}>{(supplier) => <SupplierForm supplier={supplier} />}</Loaded>
  </PageLayout>
));
