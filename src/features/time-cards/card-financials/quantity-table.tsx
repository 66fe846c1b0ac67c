import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatCurrency } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import type { TimeCard } from '@records/time-cards/time-card';
import { Badge } from '@ui/badges/badge';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import {
  type FinancialPerspective,
  type QuantityLine,
  SORT_STUOMQS,
  calculateRevenue,
  figuresOf,
  timeCardMinutes,
  totalTravelMinutes,
} from './quantity-lines';

const MONEY = { type: 'currency' } as const;

interface Props {
  timeCard: TimeCard;
  perspective: FinancialPerspective;
  /** For whoever may see no amounts. */
  hidesAmounts?: boolean;
  /** Adds what the branch keeps. */
  showsRevenue?: boolean;
  hideShortfallLineItem?: boolean;
}

/** One side of a card's lines. It shows what it is told to: `FinancialCalculations` checks the user's rights. */
export const QuantityTable = observer(function QuantityTable({
  timeCard,
  perspective,
  hidesAmounts,
  showsRevenue,
  hideShortfallLineItem,
}: Props) {
  const of = (line: QuantityLine) => figuresOf(line, perspective);
  const side = perspective === 'customer' ? 'Billed to the customer' : 'Paid to the trucker';
  const travelMinutes = totalTravelMinutes(timeCard);

  // A shortfall's quantity is money, and belongs to one side only.
  const lines = SORT_STUOMQS(timeCard.serviceTypeUnitOfMeasureQuantities).filter(
    (line) => !line.isShortfall || (!hideShortfallLineItem && !hidesAmounts && of(line).amount),
  );

  return (
    <DataTable
      title={joinPresent(
        [
          hidesAmounts ? 'Quantities' : side,
          formatHoursMinutes(timeCardMinutes(timeCard, perspective)),
          travelMinutes > 0 ? `${formatHoursMinutes(travelMinutes)} travel` : null,
        ],
        ' · ',
      )}
      rows={lines}
      emptyText="No quantities yet"
      columns={[
        { header: 'Unit', cell: (line) => line.label, className: 'whitespace-normal' },
        {
          header: 'Quantity',
          type: 'number',
          value: (line) => of(line).quantity ?? line.quantity,
          format: { precision: 2 },
        },
        {
          header: 'Rate',
          type: 'number',
          hidden: hidesAmounts,
          cell: (line) =>
            of(line).rateStatus === 'missing' ? (
              <Badge tone="red">No rate</Badge>
            ) : (
              formatCurrency(of(line).rateAmount)
            ),
        },
        {
          header: 'Amount',
          type: 'number',
          hidden: hidesAmounts,
          value: (line) => of(line).amount,
          format: MONEY,
          total: 'sum',
        },
        {
          header: 'Revenue',
          type: 'number',
          hidden: !showsRevenue,
          isWideOnly: true,
          value: (line) => calculateRevenue(line, timeCard),
          format: MONEY,
          total: 'sum',
        },
      ]}
    />
  );
});
