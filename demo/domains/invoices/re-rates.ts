import { resource } from '@demo/engine/resource';
import { renewAgreedRates } from '../rates/rates';
import { cardsUnder } from '../time-cards/open-cards';
import { priceCard } from '../time-cards/pricing';
import { reConstrain } from '../time-cards/shortfalls';
import { reviseInvoices } from './revise-invoices';

export const tenderReRates = resource('tender-re-rates', {
  onCreate(reRate, { db, user }) {
    const ids = [reRate.get('tender-ids') ?? []].flat().map(String);
    const tenders = ids.flatMap((id) => db.find('tenders', id) ?? []);
    const cards = tenders.flatMap(cardsUnder);

    const revised = reviseInvoices(cards, user, () => {
      if (reRate.flag('re-rate')) {
        tenders.forEach(renewAgreedRates);
        cards.forEach(priceCard);
      }
      if (reRate.flag('re-constrain')) reConstrain(cards);
    });

    reRate.set({
      'invoice-ids': revised.map(({ id }) => Number(id)),
      results: ids.map((id) => [Boolean(db.find('tenders', id)), id]),
      messages: revised.length > 0 ? [] : ['No amount has changed.'],
    });
  },
});
