import type { RecordOf } from '@core/store/record-types';
import {
  figuresOf,
  type FinancialPerspective,
  SORT_STUOMQS,
} from '@features/time-cards/card-financials/quantity-lines';
import { sortBy } from '@lib/lists/sort-by';

type Invoice = RecordOf<'invoice'>;
type TimeCard = RecordOf<'time-card'>;

export const sideOf = (invoice: Invoice): FinancialPerspective =>
  invoice.isA('trucker-invoice') ? 'trucker' : 'customer';

export const billedCardsOf = (invoice: Invoice): TimeCard[] =>
  sortBy(invoice.timeCards, ({ id }) => Number(id));

/** A card's lines at the prices of the side that the invoice bills. */
export function billedLinesOf(card: TimeCard, side: FinancialPerspective) {
  return SORT_STUOMQS(card.serviceTypeUnitOfMeasureQuantities).map((line) => ({
    id: line.id,
    card,
    line,
    ...figuresOf(line, side),
  }));
}
