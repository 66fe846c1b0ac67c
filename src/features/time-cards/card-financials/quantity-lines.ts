import type { RecordOf } from '@core/store/record-types';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import type { TimeCard } from '@records/time-cards/time-card';

export type QuantityLine = RecordOf<'service-type-unit-of-measure-quantity'>;

/**
 * "customer" is the side that the customer pays. "trucker" is the side that the trucker is paid, and its fields end in "Broker".
 */
export type FinancialPerspective = 'customer' | 'trucker';

type Sortable = Pick<
  QuantityLine,
  | 'label'
  | 'isShortfall'
  | 'isTransportationHour'
  | 'isTravelBeforeHour'
  | 'isTravelDuringHour'
  | 'isTravelAfterHour'
>;

const LEADING = [
  'isTransportationHour',
  'isTravelBeforeHour',
  'isTravelDuringHour',
  'isTravelAfterHour',
] as const;

/** Returns the lines sorted: hours, travel before, during and after the work, others by label, and shortfalls last. */
export function SORT_STUOMQS<Line extends Sortable>(lines: readonly Line[]): Line[] {
  const rankOf = (line: Line) => {
    const rank = LEADING.findIndex((flag) => line[flag]);

    return rank < 0 ? LEADING.length : rank;
  };

  return sortBy(lines, 'isShortfall', rankOf, 'label');
}

export function figuresOf(line: QuantityLine, perspective: FinancialPerspective) {
  const side = perspective === 'customer' ? 'Customer' : 'Broker';

  return {
    quantity: line[`quantity${side}`],
    rateAmount: line[`rateAmount${side}`],
    rateStatus: line[`rateStatus${side}`],
    amount: line[`amount${side}`],
  };
}

/** Returns true if the line has neither a quantity nor an amount, on either side. */
export function isEmptyLine(line: QuantityLine): boolean {
  const figures = [line, figuresOf(line, 'customer'), figuresOf(line, 'trucker')];

  return !figures.some(({ quantity }) => quantity) && !line.amountCustomer && !line.amountBroker;
}

/**
 * Returns the branch's margin on one line. Under a cost-plus management service, the whole amount is margin, because the customer
 * pays the cost on top.
 */
export function calculateRevenue(
  line: Pick<QuantityLine, 'isShortfall' | 'amountBroker' | 'amountCustomer' | 'calculatedAmountCustomer'>,
  card: Pick<TimeCard, 'isManagementService' | 'isCustomerCostPlus'>,
): number {
  if (card.isManagementService && card.isCustomerCostPlus) return line.calculatedAmountCustomer ?? 0;

  return (
    ((line.isShortfall ? line.amountCustomer : line.calculatedAmountCustomer) ?? 0) - (line.amountBroker ?? 0)
  );
}

export function timeCardMinutes(card: TimeCard, perspective: FinancialPerspective): number {
  return 60 * ((perspective === 'customer' ? card.totalCustomerHours : card.totalHours) ?? 0);
}

export function totalTravelMinutes(card: TimeCard): number {
  const lines = card.serviceTypeUnitOfMeasureQuantities.filter((line) => line.isTransportationTravelHour);

  return 60 * sumBy(lines, (line) => line.explicitQuantity ?? line.calculatedQuantity ?? line.quantity);
}
