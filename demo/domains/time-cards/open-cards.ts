import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { uniq } from '@lib/lists/uniq';
import { isInvoiced } from './is-invoiced';
import { priceCard } from './pricing';

export function cardsUnder(tender: Row): Row[] {
  const path = tender.is('customer-tenders') ? 'job-schedule-shift.time-card' : 'time-cards';
  return tender.many(`tender-job-schedule-shifts.${path}`);
}

/** Prices the time cards that were worked under these terms and are not invoiced yet. Invoiced cards change only through a re-rating. */
function priceOpenCards(terms: readonly Row[]): void {
  const tenders = uniq(terms).flatMap((each) =>
    each.is('rate-agreements')
      ? each.db.where('tenders', { buyer: each.one('buyer'), seller: each.one('seller') })
      : [each],
  );

  for (const card of uniq(tenders.flatMap(cardsUnder))) if (!isInvoiced(card)) priceCard(card);
}

const repriceOnSave = (type: string, pathToTerms: string) => {
  const price = (row: Row) => priceOpenCards(row.many(pathToTerms));
  return resource(type, { onCreate: price, onUpdate: price });
};

export const adjustedCards = repriceOnSave('rate-adjustments', 'rate.rated');
export const indexedCards = repriceOnSave('cost-index-entries', 'cost-index.rate-adjustments.rate.rated');

export const ratedCards = resource('rates', {
  onCreate: (rate) => priceOpenCards(rate.many('rated')),
  onUpdate: (rate) => priceOpenCards(rate.many('rated')),
  onDelete: (rate) => priceOpenCards(rate.set({ status: 'inactive' }).many('rated')),
});

export const agreedCards = resource('rate-agreements', {
  onUpdate: (agreement) => priceOpenCards([agreement]),
});
