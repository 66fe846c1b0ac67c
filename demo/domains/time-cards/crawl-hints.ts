import type { Row } from '@demo/database/row';
import { type RouteHint, crawlHints } from '@demo/engine/crawl-hints';
import { shiftOn } from './pricing';

const idsOf = (card: Row, side: 'customer' | 'trucker') => ({
  branch_id: card.one('broker'),
  customer_id: card.one('customer'),
  trucker_id: card.one('trucker'),
  shift_id: shiftOn(card, side === 'trucker' ? 'broker' : side),
  time_card_id: card,
  file_attachment_id: card.one('file-attachments'),
});

/** The ids of a card that can still be edited, as its customer or its trucker sees it. */
function openCard(side: 'customer' | 'trucker'): RouteHint {
  return {
    params(db) {
      const card = db.all('time-cards').findLast((each) => each.text('status') === 'rejected');

      return card ? idsOf(card, side) : {};
    },
  };
}

/** A card that has a photo. */
function photo(side: 'customer' | 'trucker'): RouteHint {
  return {
    params(db) {
      const card = db.all('time-cards').findLast((each) => each.many('file-attachments').length > 0);

      return card ? idsOf(card, side) : {};
    },
  };
}

export const timeCardCrawlHints = crawlHints({
  routes: {
    'branches.show.time-cards': { readersRequests: /^\/v1\/time-cards\?/ },
    'customers.show.time-cards': { readersRequests: /^\/v1\/time-cards\?/ },
    'customers.show.shifts.show.time-cards': openCard('customer'),
    'truckers.show.shifts.show.time-cards': openCard('trucker'),
    'customers.show.shifts.show.time-cards.show.file-attachments.show': photo('customer'),
    'truckers.show.shifts.show.time-cards.show.file-attachments.show': photo('trucker'),
  },
});
