import { crawlHints } from '@demo/engine/crawl-hints';

export const movementCrawlHints = crawlHints({
  types: { trip_id: 'equipment-movement-trips' },
  routes: { 'equipment-movement-requirements.beta': { skip: 'It only forwards to the board' } },
});
