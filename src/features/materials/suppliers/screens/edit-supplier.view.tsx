import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { SupplierForm } from '../supplier-form';
import { EditSupplierRoute } from './edit-supplier.route';

export const EditSupplierView = routeView(EditSupplierRoute, ({ modelTask }) => (
  <PageLayout title="Edit Material Supplier" icon="material-supplier" width="narrow">
    <Loaded from={modelTask}>{(supplier) => <SupplierForm supplier={supplier} />}</Loaded>
  </PageLayout>
));
