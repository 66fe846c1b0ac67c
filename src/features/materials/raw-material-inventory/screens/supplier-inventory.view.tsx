import { routeView } from '@core/router/route-view';
import { InventoryPage } from '../inventory-page';
import { TypesMissingMixDesigns } from '../missing-mix-designs';
import { SupplierInventoryRoute } from './inventory.route';

export const SupplierInventoryView = routeView(SupplierInventoryRoute, ({ route, screen }) => {
  const supplierId = route.param('material_supplier_id');

  return (
    <InventoryPage
      {...{ screen, supplierId }}
      materialTypeIds={screen.selectedMaterialTypes}
      setMaterialTypeIds={(ids) => (screen.selectedMaterialTypes = ids)}
    >
      <TypesMissingMixDesigns supplierId={supplierId} />
    </InventoryPage>
  );
});
