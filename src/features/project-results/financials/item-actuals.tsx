import type { RecordOf } from '@core/store/record-types';
import { directCostItemsOf, ManualActualsEntry } from '@features/projects/actuals/manual-actuals-entry';
import { QUANTITY } from '@features/projects/figures/figure-formats';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { CardBody, CardSubheading } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { Expandable } from '@ui/layout/expandable';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { costBasisOf } from './cost-comparison';
import { CostItemsSummary } from './cost-items-summary';
import { estimateOf, type Estimates, profitOf } from './estimates';
import { MONEY } from './money-column';
import type { PlanRevenueItem } from './plan-financials-state';
import { ProfitCells } from './profit-cells';
import { revenueItemName } from './revenue-item-name';

type RevenueActual = RecordOf<'project-phase-revenue-item-actual'>;

interface ItemActualsProps {
  item: PlanRevenueItem;
  revenues: readonly RevenueActual[];
  costs: readonly RecordOf<'project-phase-cost-item-actual'>[];
  quantityFromAllActuals: number;
  estimates: Estimates;
}

/** Shows how much a revenue item earned and cost on the day, beside its estimates. */
export const ItemActuals = observer(function ItemActuals(props: ItemActualsProps) {
  const { item, revenues, costs, quantityFromAllActuals, estimates } = props;

  const estimate = estimateOf(item, estimates);
  const produced = sumBy(revenues, 'quantity');
  const basis = costBasisOf(item, estimate, produced);

  const unit = item.projectPhaseRevenueItem?.projectRevenueItem?.unitOfMeasure?.abbreviation;
  const amountOf = (quantity: number) => joinPresent([formatQuantity(quantity), unit], ' ');

  return (
    <>
      <CardSubheading title={revenueItemName(item)} />
      <ProfitCells {...profitOf(sumBy(revenues, 'revenueAmount'), sumBy(costs, 'costAmount'))} />

      <CardRow label="This day">
        {formatQuantity(produced)} of {amountOf(item.quantity ?? 0)} planned
      </CardRow>
      <CardRow label="All days">
        {estimate
          ? `${formatQuantity(quantityFromAllActuals)} of ${amountOf(basis.estimatedQuantity)} estimated`
          : amountOf(quantityFromAllActuals)}
      </CardRow>

      {/* A single entry would only repeat the figures above. */}
      {revenues.length > 1 && <RevenueEntries revenues={revenues} costs={costs} />}

      <CostItemsSummary item={item} basis={{ ...basis, actuals: costs }} />

      {item.jobProductionPlanId && directCostItemsOf(item).length > 0 && (
        <CardBody className="py-2">
          <Expandable label="Enter Actuals">
            <ManualActualsEntry item={item} jobProductionPlanId={item.jobProductionPlanId} />
          </Expandable>
        </CardBody>
      )}
    </>
  );
});

function RevenueEntries({ revenues, costs }: Pick<ItemActualsProps, 'revenues' | 'costs'>) {
  const costOf = ({ id }: RevenueActual) =>
    sumBy(
      costs.filter((cost) => cost.projectPhaseRevenueItemActualId === id),
      'costAmount',
    );

  return (
    <DataTable
      aria-label="Recorded production"
      rows={revenues}
      columns={[
        {
          header: 'Recorded',
          className: 'min-w-32 whitespace-normal',
          cell: ({ revenueDate, createdBy }) =>
            joinPresent([formatDay(revenueDate, 'MMM D'), createdBy?.name ?? 'Automatic'], ' · '),
        },
        { header: 'Quantity', ...QUANTITY, value: (actual) => actual.quantity },
        { header: 'Revenue', isWideOnly: true, ...MONEY, value: (actual) => actual.revenueAmount },
        { header: 'Cost', isWideOnly: true, ...MONEY, value: costOf },
        { header: 'Profit', ...MONEY, value: (actual) => (actual.revenueAmount ?? 0) - costOf(actual) },
      ]}
    />
  );
}
