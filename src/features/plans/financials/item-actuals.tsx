import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { safeDivide } from '@lib/numbers/arithmetic';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { CardBody, CardSubheading } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { Switch } from '@ui/inputs/switch';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { compareCosts } from './cost-comparison';
import { costItemEstimatesOf, estimatedQuantityOf, estimateOf, profitOf } from './estimates';
import type { PlanFinancialsState, PlanRevenueItem } from './plan-financials-state';
import { ProfitCells } from './profit-cells';
import { revenueItemName } from './revenue-item-name';

const MONEY = { type: 'number', format: { type: 'currency' } } as const;

type CostColumn = Column<ReturnType<typeof compareCosts>>;

const AMOUNTS: CostColumn[] = [
  { header: 'Planned', ...MONEY, total: 'sum', value: (row) => row.costAmountPlanned },
  { header: 'Expected', isWideOnly: true, ...MONEY, total: 'sum', value: (row) => row.costAmountExpected },
  { header: 'Actual', ...MONEY, total: 'sum', value: (row) => row.costAmountActual },
];

const DETAILS: CostColumn[] = [
  { header: 'Planned qty', type: 'number', value: (row) => row.costQuantityPlanned },
  { header: 'Expected qty', type: 'number', value: (row) => row.costQuantityExpected },
  { header: 'Actual qty', type: 'number', value: (row) => row.costQuantityActual },
  { header: 'Bid price', ...MONEY, value: (row) => row.estimatedPricePerUnit },
  { header: 'Actual price', ...MONEY, value: (row) => row.actualPricePerUnit },
];

interface ItemActualsProps {
  item: PlanRevenueItem;
  state: PlanFinancialsState;
}

/** What one revenue item earned and cost on the day, beside its estimates. */
export const ItemActuals = observer(function ItemActuals({ item, state }: ItemActualsProps) {
  const [isShowingDetails, setShowingDetails] = useState(false);

  const revenues = state.revenueActualsOf(item);
  const actuals = state.costActualsOf(item);
  const estimate = estimateOf(item, state.estimates);
  const [produced, estimateQuantity] = [sumBy(revenues, 'quantity'), estimatedQuantityOf(estimate)];

  const basis = {
    estimates: estimate ? costItemEstimatesOf(estimate) : [],
    actuals,
    plannedShare: safeDivide(item.quantity, estimateQuantity),
    producedShare: safeDivide(produced, estimateQuantity),
  };
  const rows = sortBy(costGroupsOf(item), 'id').map((group) => ({
    ...group,
    ...compareCosts(group.costItemIds, basis),
  }));
  const unit = item.projectPhaseRevenueItem?.projectRevenueItem?.unitOfMeasure?.abbreviation ?? '';

  return (
    <>
      <CardSubheading title={revenueItemName(item)} />
      <ProfitCells {...profitOf(sumBy(revenues, 'revenueAmount'), sumBy(actuals, 'costAmount'))} />
      <CardRow label="Produced">
        {formatNumber(produced)} of {formatNumber(item.quantity ?? 0)} {unit} planned
        {estimate && (
          <span className="text-ink-muted"> · {formatNumber(estimateQuantity)} in the whole bid</span>
        )}
      </CardRow>

      <CardBody className="py-2.5">
        <Switch label="Show quantities and prices" value={isShowingDetails} onChange={setShowingDetails} />
      </CardBody>
      <DataTable
        aria-label={`Costs of ${revenueItemName(item)}`}
        rows={rows}
        emptyText="No cost items"
        columns={[
          { header: 'Cost', value: (row) => row.id, className: 'whitespace-normal' },
          ...(isShowingDetails ? DETAILS : AMOUNTS),
        ]}
      />
    </>
  );
});

/** By resource class, and within that by cost class. */
function costGroupsOf(item: PlanRevenueItem) {
  const groups = groupToMap(item.projectPhaseRevenueItem?.projectPhaseCostItems, (cost) =>
    joinPresent(
      uniq([cost.projectResourceClassification?.name, cost.projectCostClassification?.name]),
      ' · ',
    ),
  );

  return [...groups].map(([name, costs]) => ({
    id: name || 'Other',
    costItemIds: costs.map(({ id }) => id),
  }));
}
