import { routeView } from '@core/router/route-view';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { SiteFilterBar, SiteList } from '../site-list';
import { SupplierSitesRoute } from './sites.route';

export const SupplierSitesView = routeView(SupplierSitesRoute, ({ route, screen, modelTask }) => (
  <PageLayout
    title="Material Sites"
    icon="material-site"
    toolbar={<SiteFilterBar screen={screen} supplierId={route.param('material_supplier_id')} />}
    actions={
      route.use(SessionUser).isManagerOfMaterialSupplier && (
        <BtnLinkTo to="~material-sites.new" variant="primary" icon="plus">
          New Material Site
        </BtnLinkTo>
      )
    }
  >
    <SiteList screen={screen} from={screen.isByMaterial ? route.withMaterials : modelTask} />
  </PageLayout>
));
