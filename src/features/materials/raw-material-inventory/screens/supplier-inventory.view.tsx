import { routeView } from '@core/router/route-view';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { PageLayout } from '@ui/page/page-layout';
import { TicketsMissingMixDesigns, TypesMissingMixDesigns } from '../missing-mix-designs';
import { RawMaterialSummary } from '../raw-material-summary';
import { SupplierInventoryRoute } from './inventory.route';

export const SupplierInventoryView = routeView(SupplierInventoryRoute, ({ route, screen }) => {
  const days = { startOn: screen.effectiveStartOn, endOn: screen.effectiveEndOn };
  const scope = { ...days, supplierId: route.param('material_supplier_id') };

  return (
    <PageLayout
      title="Raw Material Inventory"
      icon="material-type"
      toolbar={
        <DateRangeFilter
          label="Days"
          isLabelHidden
          offersSingleDay
          value={days}
          onChange={(range) => screen.setDays(range)}
        />
      }
    >
      <RawMaterialSummary
        {...scope}
        materialTypeIds={screen.selectedMaterialTypes}
        setMaterialTypeIds={(ids) => (screen.selectedMaterialTypes = ids)}
      />
      <TicketsMissingMixDesigns {...scope} />
      <TypesMissingMixDesigns supplierId={scope.supplierId} />
    </PageLayout>
  );
});
