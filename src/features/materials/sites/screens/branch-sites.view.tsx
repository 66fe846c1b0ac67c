import { routeView } from '@core/router/route-view';
import { MaterialSupplierPicker } from '@features/record-controls/pickers/material-pickers';
import { PageLayout } from '@ui/page/page-layout';
import { IN_BAR, SiteFilterBar, SiteList } from '../site-list';
import { BranchSitesRoute } from './sites.route';

export const BranchSitesView = routeView(BranchSitesRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Material Sites"
    icon="material-site"
    toolbar={
      <SiteFilterBar screen={screen} supplierId={screen.selectedMaterialSupplierId}>
        <MaterialSupplierPicker
          {...IN_BAR}
          label="Material supplier"
          blankLabel="All suppliers"
          value={screen.selectedMaterialSupplierId}
          onChange={(id: string | null) => screen.setSelectedMaterialSupplierId(id)}
        />
      </SiteFilterBar>
    }
  >
    <SiteList screen={screen} from={modelTask} showsSupplier />
  </PageLayout>
));
