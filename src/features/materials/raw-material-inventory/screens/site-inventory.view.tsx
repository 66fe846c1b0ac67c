import { routeView } from '@core/router/route-view';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { PageLayout } from '@ui/page/page-layout';
import { useState } from 'react';
import { TicketsMissingMixDesigns } from '../missing-mix-designs';
import { RawMaterialSummary } from '../raw-material-summary';
import { SiteInventoryRoute } from './inventory.route';

export const SiteInventoryView = routeView(SiteInventoryRoute, ({ route, screen }) => {
  const [materialTypeIds, setMaterialTypeIds] = useState<string[]>([]);
  const days = { startOn: screen.effectiveStartOn, endOn: screen.effectiveEndOn };
  const scope = {
    ...days,
    supplierId: route.param('material_supplier_id'),
    siteId: route.param('material_site_id'),
  };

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
      <RawMaterialSummary {...scope} {...{ materialTypeIds, setMaterialTypeIds }} />
      <TicketsMissingMixDesigns {...scope} />
    </PageLayout>
  );
});
