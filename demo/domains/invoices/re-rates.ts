import { resource } from '@demo/engine/resource';
import { uniq } from '@lib/lists/uniq';
import { renewAgreedRates } from '../rates/rates';
import { cardsUnder } from '../time-cards/open-cards';
import { priceCard } from '../time-cards/pricing';
import { reConstrain } from '../time-cards/shortfalls';

/** An invoice's total follows from its cards' lines, so pricing those again is all it takes. A voided one stays voided. */
export const tenderReRates = resource('tender-re-rates', {
  onCreate(reRate, { db, calendar, user }) {
    const ids = [reRate.get('tender-ids') ?? []].flat().map(String);
    const tenders = ids.flatMap((id) => db.find('tenders', id) ?? []);
    const cards = tenders.flatMap(cardsUnder);
    const totals = new Map(
      uniq(cards.flatMap((card) => card.many('invoices')))
        .filter((invoice) => invoice.text('status') !== 'voided')
        .map((invoice) => [invoice, invoice.number('total-amount')]),
    );

    if (reRate.flag('re-rate')) {
      tenders.forEach(renewAgreedRates);
      cards.forEach(priceCard);
    }
    if (reRate.flag('re-constrain')) reConstrain(cards);
    const changed = [...totals]
      .filter(([invoice, total]) => invoice.number('total-amount') !== total)
      .map(([invoice]) => invoice);

    for (const invoice of changed) {
      invoice.set({ status: 'revised' });
      db.add('invoice-status-changes', {
        invoice,
        status: 'revised',
        'changed-at': calendar.now,
        'changed-by': user,
      });
      for (const key of ['broker-batching-status', 'customer-batching-status'])
        if (invoice.text(key) === 'processed') invoice.set({ [key]: 'revised' });
    }

    reRate.set({
      'invoice-ids': changed.map(({ id }) => Number(id)),
      results: ids.map((id) => [Boolean(db.find('tenders', id)), id]),
      messages: changed.length > 0 ? [] : ['No amount has changed.'],
    });
  },
});
