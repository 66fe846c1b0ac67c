import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { timeCardsSeed } from '../time-cards/time-cards.seed';

const INVOICED_DAYS_AGO = 3;
const PAYMENT_TERM_DAYS = 30;

/** The approved cards of the week's first days are invoiced, once to each customer and once by each trucker. */
export const invoicesSeed = seed('invoices', [timeCardsSeed], ({ db, calendar }) => {
  const invoicedAt = calendar.at(-INVOICED_DAYS_AGO, '09:00');
  const billed = db
    .where('time-cards', { status: 'approved' })
    .filter((card) => card.text('end-at') < calendar.at(-INVOICED_DAYS_AGO));

  function addInvoice(
    type: string,
    buyer: Row | undefined,
    seller: Row | undefined,
    cards: readonly Row[],
  ): Row {
    const invoice = db.add(type, {
      buyer,
      seller,
      'time-cards': cards,
      status: 'approved',
      'invoice-date': calendar.day(-INVOICED_DAYS_AGO),
      'due-on': calendar.day(PAYMENT_TERM_DAYS - INVOICED_DAYS_AGO),
      'broker-batching-status': 'never_processed',
      'customer-batching-status': 'never_processed',
      'trucker-batching-status': 'never_processed',
      'created-at': invoicedAt,
    });
    db.add('invoice-status-changes', {
      invoice,
      status: 'approved',
      comment: 'Approved automatically',
      'changed-at': invoicedAt,
    });

    return invoice;
  }

  for (const [customer, cards] of groupToMap(billed, (card) => card.one('customer')))
    addInvoice('broker-invoices', customer, customer?.one('broker'), cards);

  for (const [trucker, cards] of groupToMap(billed, (card) => card.one('trucker'))) {
    addInvoice('trucker-invoices', trucker?.one('broker'), trucker, cards).set({
      'customer-ids': uniq(cards.map((card) => Number(card.one('customer')?.id))),
      'expected-payment-date': calendar.day(PAYMENT_TERM_DAYS - INVOICED_DAYS_AGO),
    });
  }
});
