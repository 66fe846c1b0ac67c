import type { Row, Rows } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { LINES } from '../time-cards/pricing';

const PROCESSING_MS = 3000;
const PAYMENT_TERM_DAYS = 30;

/** A card is billed twice: by the branch to the customer, and by the trucker to the branch. */
const BILLS = [
  { type: 'broker-invoices', side: 'customer', buyer: 'customer', seller: 'broker', party: 'customer' },
  { type: 'trucker-invoices', side: 'broker', buyer: 'broker', seller: 'trucker', party: 'trucker' },
] as const;

export const invoiceGenerations = resource('invoice-generations', {
  required: ['organization'],
  onCreate(generation, { later }) {
    generation.set({ status: 'Processing', 'is-running': true });
    later(PROCESSING_MS, () => generate(generation));
  },
});

function cardsToInvoice(generation: Row): Row[] {
  const ids = [generation.get('time-card-ids') ?? []].flat().map(String);
  const organization = generation.one('organization');

  return generation.db
    .where('time-cards', { status: 'approved' })
    .filter((card) => ids.length === 0 || ids.includes(card.id))
    .filter(
      (card) =>
        ['broker', 'customer', 'trucker'].some((key) => card.one(key) === organization) &&
        card.many('invoices').length === 0,
    );
}

function missingRates(card: Row): string[] {
  return card
    .many(LINES)
    .filter((line) => BILLS.some(({ side }) => line.text(`rate-status-${side}`) === 'missing'))
    .map(
      (line) =>
        `Time card #${card.id} has no rate for ${line.one('service-type-unit-of-measure')?.text('name')}.`,
    );
}

/** One card without a rate fails the whole generation. */
function generate(generation: Row): void {
  const cards = cardsToInvoice(generation);
  const errors = cards.flatMap(missingRates);
  const invoices = errors.length > 0 ? [] : BILLS.flatMap((bill) => addInvoices(generation.db, bill, cards));

  generation.set({
    status: errors.length > 0 ? 'failed' : 'successful',
    'is-running': false,
    'completed-at': generation.db.calendar.now,
    'generation-errors': errors,
    'generation-results': { invoice_ids: invoices.map(({ id }) => Number(id)) },
  });
}

function addInvoices(
  db: Rows,
  { type, buyer, seller, party }: (typeof BILLS)[number],
  all: readonly Row[],
): Row[] {
  const { calendar } = db;

  return [...groupToMap(all, (card) => card.one(party)).values()].map((cards) => {
    const invoice = db.add(type, {
      buyer: cards[0].one(buyer),
      seller: cards[0].one(seller),
      'time-cards': cards,
      status: 'approved',
      'invoice-date': calendar.today,
      'due-on': calendar.day(PAYMENT_TERM_DAYS),
      'broker-batching-status': 'never_processed',
      'customer-batching-status': 'never_processed',
      'trucker-batching-status': 'never_processed',
      'created-at': calendar.now,
      ...(party === 'trucker' && {
        'customer-ids': uniq(cards.map((card) => Number(card.one('customer')?.id))),
        'expected-payment-date': calendar.day(PAYMENT_TERM_DAYS),
      }),
    });

    db.add('invoice-status-changes', {
      invoice,
      status: 'approved',
      comment: 'Approved automatically',
      'changed-at': calendar.now,
    });

    return invoice;
  });
}
