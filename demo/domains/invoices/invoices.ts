import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';

/** A card's lines at the prices of the side that the invoice bills. */
function lineItemRows(invoice: Row) {
  const side = invoice.is('broker-invoices') ? 'customer' : 'broker';

  return invoice.many('time-cards.service-type-unit-of-measure-quantities').map((line) => ({
    time_card_id: Number(line.one('quantifies')?.id),
    description: line.one('service-type-unit-of-measure')?.text('name'),
    quantity: line.number(`quantity-${side}`),
    price_per_unit: line.number(`rate-amount-${side}`),
    amount: line.number(`amount-${side}`),
  }));
}

const totalOf = (invoice: Row) => roundTo(sumBy(lineItemRows(invoice), 'amount'), 2);

export const invoices = resource('invoices', {
  computed: {
    'time-card-line-item-rows': lineItemRows,
    'time-card-amount': totalOf,
    'total-amount': totalOf,
  },
});
