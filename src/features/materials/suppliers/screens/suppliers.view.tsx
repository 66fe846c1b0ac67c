import { routeView } from '@core/router/route-view';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { SupplierList } from '../supplier-list';
import { SuppliersRoute } from './suppliers.route';

export const SuppliersView = routeView(SuppliersRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Material Suppliers"
    icon="material-supplier"
    toolbar={<ListFilters screen={screen} />}
    actions={
      <BtnLinkTo to="~material-suppliers.new" variant="primary" icon="plus">
        New Material Supplier
      </BtnLinkTo>
    }
  >
    <SupplierList screen={screen} from={modelTask} />
  </PageLayout>
));
