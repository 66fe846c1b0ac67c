import { crawlHints } from '@demo/engine/crawl-hints';

export const movementCrawlHints = crawlHints({
  routes: { 'equipment-movement-requirements.beta': { skip: 'It only forwards to the board' } },
});
