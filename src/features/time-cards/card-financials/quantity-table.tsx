import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatCurrency, formatNumber, formatPrice } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import type { TimeCard } from '@records/time-cards/time-card';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { TextLink } from '@ui/navigation/text-link';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import {
  type FinancialPerspective,
  type QuantityLine,
  SORT_STUOMQS,
  calculateRevenue,
  figuresOf,
  isEmptyLine,
  timeCardMinutes,
  totalTravelMinutes,
} from './quantity-lines';

/** The lines have an order of their own, so no column sorts them. */
const money = (amountOf: (line: QuantityLine) => Maybe<number>) => ({
  cell: (line: QuantityLine) => formatCurrency(amountOf(line)),
  total: (lines: readonly QuantityLine[]) => formatCurrency(sumBy(lines, amountOf)),
});

interface Props {
  timeCard: TimeCard;
  perspective: FinancialPerspective;
  /** Set this for users who may not see amounts. */
  hidesAmounts?: boolean;
  /** Whether to add the branch's margin. */
  showsMargin?: boolean;
  hideShortfallLineItem?: boolean;
  shouldProcessLineItems?: boolean;
  shouldProcessEmptyStuomqs?: boolean;
}

/** Shows one side's lines of a card. `FinancialCalculations` checks first what the user may see. */
export const QuantityTable = observer(function QuantityTable({
  timeCard,
  perspective,
  hidesAmounts,
  showsMargin,
  hideShortfallLineItem,
  shouldProcessLineItems = true,
  shouldProcessEmptyStuomqs = true,
}: Props) {
  const of = (line: QuantityLine) => figuresOf(line, perspective);
  const isPriced = (line: QuantityLine) => of(line).rateStatus !== 'missing';
  const amounts = money((line) => of(line).amount);
  const margins = money((line) => calculateRevenue(line, timeCard));
  const side = perspective === 'customer' ? 'Billed to the customer' : 'Paid to the trucker';
  const travelMinutes = totalTravelMinutes(timeCard);

  // A shortfall's quantity is an amount of money, so it shows on its own side only. A trucker's shortfall still lowers the margin.
  const isOfSide = (line: QuantityLine) => !line.isShortfall || Boolean(of(line).amount);
  const lines = SORT_STUOMQS(timeCard.serviceTypeUnitOfMeasureQuantities)
    .filter((line) => shouldProcessEmptyStuomqs || !isEmptyLine(line))
    .filter(
      (line) =>
        !line.isShortfall ||
        (!hideShortfallLineItem && !hidesAmounts && (isOfSide(line) || (showsMargin && line.amountBroker))),
    );
  const title = joinPresent(
    [
      hidesAmounts ? 'Quantities' : side,
      formatHoursMinutes(timeCardMinutes(timeCard, perspective)),
      travelMinutes > 0 ? `${formatHoursMinutes(travelMinutes)} travel` : null,
    ],
    ' · ',
  );

  if (!shouldProcessLineItems)
    return (
      <Card title={title}>
        {!hidesAmounts && (
          <CardCells>
            <CardCell label="Amount">{amounts.total(lines)}</CardCell>
            {showsMargin && <CardCell label="Margin">{margins.total(lines)}</CardCell>}
          </CardCells>
        )}
      </Card>
    );

  return (
    <DataTable
      title={title}
      rows={lines}
      emptyText="No quantities yet"
      columns={[
        { header: 'Unit', cell: (line) => line.label, className: 'min-w-32 whitespace-normal' },
        {
          header: 'Quantity',
          type: 'number',
          cell: (line) =>
            isOfSide(line) ? formatNumber(of(line).quantity ?? line.quantity, { precision: 2 }) : null,
        },
        {
          header: 'Rate',
          type: 'number',
          hidden: hidesAmounts,
          isWideOnly: true,
          cell: (line) =>
            isPriced(line) ? (
              formatPrice(of(line).rateAmount)
            ) : (
              <AgreementsLink timeCard={timeCard} perspective={perspective} />
            ),
        },
        {
          header: 'Amount',
          type: 'number',
          hidden: hidesAmounts,
          total: amounts.total,
          cell: (line) => (isPriced(line) ? amounts.cell(line) : <Badge tone="red">No rate</Badge>),
        },
        {
          header: 'Margin',
          type: 'number',
          hidden: !showsMargin,
          isWideOnly: true,
          ...margins,
        },
      ]}
    />
  );
});

/** Leads the branch from a missing rate to the agreements that lack it. */
const AgreementsLink = observer(function AgreementsLink({
  timeCard: { isUserBranchMember, customerId, truckerId },
  perspective,
}: Pick<Props, 'timeCard' | 'perspective'>) {
  if (!isUserBranchMember) return null;

  const link =
    perspective === 'customer'
      ? ({ to: `${CUSTOMER}.rate-agreements`, params: { customer_id: customerId } } as const)
      : ({ to: `${TRUCKER}.rate-agreements`, params: { trucker_id: truckerId } } as const);

  return <TextLink {...link}>Rate Agreements</TextLink>;
});
