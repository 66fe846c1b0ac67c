import { routeView } from '@core/router/route-view';
import { useQueryAll } from '@data/loading/use-query-all';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { SiteFilterBar, SiteList } from '../site-list';
import { SupplierSitesRoute, WITH_MATERIALS } from './sites.route';

export const SupplierSitesView = routeView(SupplierSitesRoute, ({ route, screen, modelTask }) => {
  const supplierId = route.param('material_supplier_id');

  // Loads the materials of each site only when a filter needs them.
  const withMaterials = useQueryAll('material-site', {
    filter: { 'material-supplier': supplierId },
    sort: 'name',
    include: WITH_MATERIALS,
  });

  return (
    <PageLayout
      title="Material Sites"
      icon="material-site"
      toolbar={<SiteFilterBar screen={screen} supplierId={supplierId} />}
      actions={
        route.use(SessionUser).isManagerOfMaterialSupplier && (
          <BtnLinkTo to="~material-sites.new" variant="primary" icon="plus">
            New Material Site
          </BtnLinkTo>
        )
      }
    >
      <SiteList screen={screen} from={screen.isByMaterial ? withMaterials : modelTask} />
    </PageLayout>
  );
});
