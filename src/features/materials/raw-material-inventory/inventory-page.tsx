import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { TicketsMissingMixDesigns } from './missing-mix-designs';
import { RawMaterialSummary } from './raw-material-summary';
import type { InventoryScreen } from './screens/inventory.route';

interface Props {
  screen: InventoryScreen;
  supplierId: string;
  /** Without it, all of the supplier's sites are counted. */
  siteId?: string;
  materialTypeIds: readonly string[];
  setMaterialTypeIds: (ids: string[]) => void;
  children?: ReactNode;
}

/** The raw materials that left in mixes over some days, and the tickets that could not be counted. */
export const InventoryPage = observer(function InventoryPage({ screen, children, ...props }: Props) {
  const { supplierId, siteId } = props;
  const days = { startOn: screen.effectiveStartOn, endOn: screen.effectiveEndOn };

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
      <RawMaterialSummary {...days} {...props} />
      <TicketsMissingMixDesigns {...days} {...{ supplierId, siteId }} />
      {children}
    </PageLayout>
  );
});
