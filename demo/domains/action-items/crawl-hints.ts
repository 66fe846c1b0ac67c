import { crawlHints } from '@demo/engine/crawl-hints';

export const actionItemCrawlHints = crawlHints({
  routes: { 'action-items.show.edit.edit': { skip: 'It only forwards to the form' } },
});
