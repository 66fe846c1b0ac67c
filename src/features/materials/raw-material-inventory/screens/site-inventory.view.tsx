import { routeView } from '@core/router/route-view';
import { useState } from 'react';
import { InventoryPage } from '../inventory-page';
import { SiteInventoryRoute } from './inventory.route';

export const SiteInventoryView = routeView(SiteInventoryRoute, ({ route, screen }) => {
  const [materialTypeIds, setMaterialTypeIds] = useState<string[]>([]);

  return (
    <InventoryPage
      {...{ screen, materialTypeIds, setMaterialTypeIds }}
      supplierId={route.param('material_supplier_id')}
      siteId={route.param('material_site_id')}
    />
  );
});
