import type { Row, Rows } from '@demo/database/row';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { isInvoiced } from '../time-cards/is-invoiced';

const PAYMENT_TERM_DAYS = 30;

export const worksDirectly = (trucker: Row | undefined, customer: Row | undefined) =>
  Boolean(trucker && customer && trucker.db.where('customer-truckers', { customer, trucker }).length > 0);

/** A card is billed twice: by the branch to the customer, and by the trucker to the branch. Direct work has an invoice of its own. */
export const BILLS = [
  {
    type: 'broker-invoices',
    buyer: 'customer',
    seller: 'broker',
    keyOf: (card: Row) => card.one('customer')?.id,
  },
  {
    type: 'trucker-invoices',
    buyer: 'broker',
    seller: 'trucker',
    keyOf: (card: Row) => {
      const [trucker, customer] = [card.one('trucker'), card.one('customer')];
      return `${trucker?.id} ${worksDirectly(trucker, customer) && customer?.id}`;
    },
  },
] as const;

/**
 * Creates the invoices of these time cards. A side that was billed already is left out. An invoice takes the next number, unless
 * `newId` returns another.
 */
export function addInvoices(
  db: Rows,
  all: readonly Row[],
  day: string,
  createdAt: string,
  newId?: () => number,
): Row[] {
  const dueOn = db.calendar.day(PAYMENT_TERM_DAYS, day);

  return BILLS.flatMap(({ type, buyer, seller, keyOf }) =>
    [
      ...groupToMap(
        all.filter((card) => !isInvoiced(card, type)),
        keyOf,
      ).values(),
    ].map((cards) => {
      const invoice = db.add(type, {
        id: newId?.(),
        buyer: cards[0].one(buyer),
        seller: cards[0].one(seller),
        'time-cards': cards,
        status: 'approved',
        'invoice-date': day,
        'due-on': dueOn,
        'broker-batching-status': 'never_processed',
        'customer-batching-status': 'never_processed',
        'trucker-batching-status': 'never_processed',
        'created-at': createdAt,
      });

      if (seller === 'trucker') {
        invoice.set({
          'customer-ids': uniq(cards.map((card) => Number(card.one('customer')?.id))),
          'expected-payment-date': dueOn,
          'quickbooks-id': String(7000 + Number(invoice.id)),
        });
      }
      db.add('invoice-status-changes', {
        invoice,
        status: 'approved',
        comment: 'Approved automatically',
        'changed-at': createdAt,
      });

      return invoice;
    }),
  );
}
