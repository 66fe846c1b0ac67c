import { crawlHints } from '@demo/engine/crawl-hints';

export const assistantCrawlHints = crawlHints({
  routes: {
    'hey-brivo': { skip: 'It only asks its text and leads on' },
    // The examples in the field where a question is typed.
    'browse.questions': { optionalRequests: /is_public/ },
  },
});
