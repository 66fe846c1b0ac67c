import { routeView } from '@core/router/route-view';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { SupplierList } from '../supplier-list';
import { AllSuppliersRoute } from './suppliers.route';

export const AllSuppliersView = routeView(AllSuppliersRoute, ({ screen, modelTask }) => (
  <PageLayout title="Material Suppliers" icon="material-supplier" toolbar={<ListFilters screen={screen} />}>
    <SupplierList screen={screen} from={modelTask} showsBranch />
  </PageLayout>
));
