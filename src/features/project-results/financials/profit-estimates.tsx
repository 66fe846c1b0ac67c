import { QUANTITY } from '@features/projects/figures/figure-formats';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { dayProfit, type Estimates, revenueItemProfit } from './estimates';
import { MONEY } from './money-column';
import type { PlanRevenueItem } from './plan-financials-state';
import { ProfitCells } from './profit-cells';
import { revenueItemName } from './revenue-item-name';

interface ProfitEstimatesProps {
  items: readonly PlanRevenueItem[];
  estimates: Estimates;
}

export const ProfitEstimates = observer(function ProfitEstimates({ items, estimates }: ProfitEstimatesProps) {
  const profitOf = (item: PlanRevenueItem) => revenueItemProfit(item, estimates);

  return (
    <>
      <ProfitCells {...dayProfit(items, estimates)} />
      <DataTable
        aria-label="Planned profit by revenue item"
        rows={items}
        columns={[
          {
            header: 'Revenue item',
            value: revenueItemName,
            className: 'min-w-32 whitespace-normal sm:min-w-40',
          },
          { header: 'Quantity', isWideOnly: true, ...QUANTITY, value: (item) => item.quantity },
          { header: 'Revenue', isWideOnly: true, ...MONEY, value: (item) => profitOf(item)?.revenueAmount },
          { header: 'Profit', ...MONEY, value: (item) => profitOf(item)?.profit },
          {
            header: 'Margin',
            type: 'number',
            format: { type: 'percentage' },
            value: (item) => profitOf(item)?.profitPercentage,
          },
        ]}
      />
    </>
  );
});
