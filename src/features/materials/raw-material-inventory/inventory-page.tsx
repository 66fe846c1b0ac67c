import type { DayRange } from '@lib/dates/day-ranges';
import type { FilteredScreen } from '@ui/filters/filtered-screen';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { TicketsMissingMixDesigns } from './missing-mix-designs';
import { RawMaterialSummary } from './raw-material-summary';

interface Props {
  screen: FilteredScreen & { readonly period: DayRange };
  supplierId: string;
  /** The site to count. Without it, the page counts all of the supplier's sites. */
  siteId?: string;
  materialTypeIds: readonly string[];
  setMaterialTypeIds: (ids: string[]) => void;
  children?: ReactNode;
}

/** Shows the raw materials that left in mixes over some days, and the tickets that could not be counted. */
export const InventoryPage = observer(function InventoryPage({ screen, children, ...props }: Props) {
  const { supplierId, siteId } = props;

  return (
    <PageLayout
      title="Raw Material Inventory"
      subtitle="Which raw materials went into what was hauled"
      icon="material-type"
      toolbar={<ListFilters screen={screen} />}
    >
      <RawMaterialSummary {...screen.period} {...props} />
      <TicketsMissingMixDesigns {...screen.period} {...{ supplierId, siteId }} />
      {children}
    </PageLayout>
  );
});
