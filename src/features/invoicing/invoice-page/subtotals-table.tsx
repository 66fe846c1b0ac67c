import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { Store } from '@data/store/store';
import { uniq } from '@lib/lists/uniq';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { billedCardsOf, billedLinesOf, sideOf } from './billed-cards';
import { costCodeSubtotals, type Subtotal } from './cost-code-subtotals';

export const SubtotalsTable = observer(function SubtotalsTable({
  invoice,
}: {
  invoice: RecordOf<'invoice'>;
}) {
  const store = useService(Store);
  const side = sideOf(invoice);

  const work = billedCardsOf(invoice).map((card) => ({
    jobNumber: card.jobProductionPlan?.jobNumber,
    amount: (side === 'customer' ? card.customerAmount : card.brokerAmount) ?? 0,
    details: card.timeCardCostCodeAllocation?.details,
    // A shortfall of the other side has a line too, with no quantity on this side.
    quantities: billedLinesOf(card, side)
      .map(({ line, quantity }) => ({
        unit: line.unitOfMeasure?.abbreviation ?? line.label,
        quantity: quantity ?? 0,
      }))
      .filter(({ quantity }) => quantity !== 0),
  }));
  const units = uniq(work.flatMap(({ quantities }) => quantities.map(({ unit }) => unit)));

  return (
    <DataTable
      title="Cost Code Subtotals"
      size="sm"
      isExportable
      rows={costCodeSubtotals(work)}
      columns={[
        {
          header: 'Cost Code',
          value: ({ costCodeId }) =>
            costCodeId ? (store.peek('cost-code', costCodeId)?.label ?? 'Unknown cost code') : 'No cost code',
          wraps: true,
        },
        { header: 'Job', value: (row) => row.jobString },
        ...units.map((unit): Column<Subtotal> => ({
          header: unit,
          type: 'number',
          value: (row) => row.quantities.get(unit) ?? 0,
          format: { type: 'default' },
          total: 'sum',
          isWideOnly: true,
        })),
        {
          header: 'Amount',
          type: 'number',
          value: (row) => row.amount,
          format: { type: 'currency' },
          total: 'sum',
        },
      ]}
    />
  );
});
