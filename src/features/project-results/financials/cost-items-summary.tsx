import type { RecordOf } from '@core/store/record-types';
import { QUANTITY, UNIT_PRICE } from '@features/projects/figures/figure-formats';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { humanize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { compareCosts, type CostBasis } from './cost-comparison';
import { MONEY } from './money-column';
import type { PlanRevenueItem } from './plan-financials-state';
import { revenueItemName } from './revenue-item-name';

type CostItem = RecordOf<'project-phase-cost-item'>;
type CostActual = RecordOf<'project-phase-cost-item-actual'>;

interface Basis extends CostBasis {
  actuals: readonly CostActual[];
}

const PRICE = { type: 'number', format: UNIT_PRICE } as const;
const SUM = { ...MONEY, total: 'sum' } as const;

/** Shows an item's costs by kind of resource. Each kind unfolds to show its classifications and the recorded amounts. */
export const CostItemsSummary = observer(function CostItemsSummary({
  item,
  basis,
}: {
  item: PlanRevenueItem;
  basis: Basis;
}) {
  const costItems = item.projectPhaseRevenueItem?.projectPhaseCostItems ?? [];

  return (
    <DataTable
      aria-label={`Costs of ${revenueItemName(item)}`}
      rows={compareBy((cost) => cost.projectResourceClassification?.name, costItems, basis)}
      emptyText="No cost items"
      details={{
        labelOf: (row) => row.id,
        render: (row) => <ResourceClassificationSummary costItems={row.costItems} basis={basis} />,
      }}
      columns={[
        { header: 'Cost', value: (row) => row.id, className: 'min-w-32 whitespace-normal' },
        { header: 'Planned', isWideOnly: true, ...SUM, value: (row) => row.costAmountPlanned },
        { header: 'Expected', ...SUM, value: (row) => row.costAmountExpected },
        { header: 'Actual', ...SUM, value: (row) => row.costAmountActual },
      ]}
    />
  );
});

const ResourceClassificationSummary = observer(function ResourceClassificationSummary({
  costItems,
  basis,
}: {
  costItems: readonly CostItem[];
  basis: Basis;
}) {
  const actuals = basis.actuals.filter((actual) =>
    costItems.some(({ id }) => id === actual.projectPhaseCostItemId),
  );

  return (
    <>
      <DataTable
        aria-label="Quantities and prices"
        size="sm"
        isInset
        rows={compareBy((cost) => cost.projectCostClassification?.name, costItems, basis)}
        columns={[
          { header: 'Cost class', cell: (row) => row.id, className: 'min-w-32 whitespace-normal' },
          { header: 'Planned qty', isWideOnly: true, ...QUANTITY, value: (row) => row.costQuantityPlanned },
          { header: 'Expected qty', ...QUANTITY, value: (row) => row.costQuantityExpected },
          { header: 'Actual qty', ...QUANTITY, value: (row) => row.costQuantityActual },
          { header: 'Est. price', ...PRICE, value: (row) => row.estimatedPricePerUnit },
          { header: 'Actual price', ...PRICE, value: (row) => row.actualPricePerUnit },
        ]}
      />

      <DataTable
        aria-label="Recorded costs"
        size="sm"
        isInset
        rows={actuals}
        emptyText="No cost is recorded"
        columns={[
          { header: 'Recorded cost', cell: describe, className: 'min-w-32 whitespace-normal' },
          { header: 'Quantity', ...QUANTITY, value: (actual) => actual.quantity },
          {
            header: 'Unit',
            isWideOnly: true,
            cell: (actual) => actual.projectPhaseCostItem?.unitOfMeasure?.abbreviation,
          },
          { header: 'Price', isWideOnly: true, ...PRICE, value: (actual) => actual.pricePerUnit },
          { header: 'Amount', ...MONEY, value: (actual) => actual.costAmount },
        ]}
      />
    </>
  );
});

/** Groups the costs by name, in alphabetical order, and adds them up. */
function compareBy(nameOf: (cost: CostItem) => Maybe<string>, costItems: readonly CostItem[], basis: Basis) {
  const rows = [...groupToMap(costItems, (cost) => nameOf(cost) || 'Other')].map(([name, group]) => ({
    id: name,
    costItems: group,
    ...compareCosts(
      group.map(({ id }) => id),
      basis,
    ),
  }));

  return sortBy(rows, 'id');
}

/**
 * Returns a line such as "Hauling · 900 · Time card": the classification, the cost code, and what the server took the cost from.
 */
function describe({ projectPhaseCostItem: cost, costCodeAllocationModelName: source }: CostActual): string {
  return joinPresent(
    [
      cost?.projectCostClassification?.name,
      cost?.costCode?.code,
      humanize(source?.replace('-cost-code-allocation', '')),
    ],
    ' · ',
  );
}
