import { type RouteHint, crawlHints } from '@demo/engine/crawl-hints';
import { shiftOn } from './pricing';

/** The ids of a card that can still be edited, as its customer or its trucker sees it. */
function openCard(side: 'customer' | 'trucker'): RouteHint {
  return {
    params(db) {
      const card = db.all('time-cards').findLast((each) => each.text('status') === 'rejected');

      return {
        branch_id: card?.one('broker'),
        customer_id: card?.one('customer'),
        trucker_id: card?.one('trucker'),
        shift_id: card && shiftOn(card, side === 'trucker' ? 'broker' : side),
        time_card_id: card,
        file_attachment_id: card?.one('file-attachments') ?? '0',
      };
    },
  };
}

export const timeCardCrawlHints = crawlHints({
  routes: {
    'customers.show.shifts.show.time-cards': openCard('customer'),
    'truckers.show.shifts.show.time-cards': openCard('trucker'),
  },
});
