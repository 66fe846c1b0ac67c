import { crawlHints } from '@demo/engine/crawl-hints';

export const assistantCrawlHints = crawlHints({
  routes: { 'hey-brivo': { skip: 'It only asks its text and leads on' } },
});
