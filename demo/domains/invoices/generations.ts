import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { isInvoiced } from '../time-cards/is-invoiced';
import { LINES, SIDES } from '../time-cards/pricing';
import { addInvoices, BILLS } from './add-invoices';

const PROCESSING_MS = 3000;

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
        BILLS.some(({ type }) => !isInvoiced(card, type)),
    );
}

/** Returns a text for each missing rate, which names the parties whose agreement lacks it. */
function missingRates(card: Row): string[] {
  return card.many(LINES).flatMap((line) => {
    const unit = line.one('service-type-unit-of-measure')?.text('name');
    const parties = SIDES.filter((side) => line.text(`rate-status-${side}`) === 'missing').map((side) =>
      card.one(side === 'customer' ? 'customer' : 'trucker')?.text('company-name'),
    );

    return line.number('quantity') > 0 && parties.length > 0
      ? `Time card #${card.id} has no rate for ${unit} with ${parties.join(' and ')}.`
      : [];
  });
}

/** Creates the invoices of a run. If one card lacks a rate, the whole run fails. */
function generate(generation: Row): void {
  const { db } = generation;
  const cards = cardsToInvoice(generation);
  const errors = cards.flatMap(missingRates);
  const invoices = errors.length > 0 ? [] : addInvoices(db, cards, db.calendar.today, db.calendar.now);

  generation.set({
    status: errors.length > 0 ? 'failed' : 'successful',
    'is-running': false,
    'completed-at': generation.db.calendar.now,
    'generation-errors': errors,
    'generation-results': { invoice_ids: invoices.map(({ id }) => Number(id)) },
  });
}
