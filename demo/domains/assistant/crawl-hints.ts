import { crawlHints } from '@demo/engine/crawl-hints';

export const assistantCrawlHints = crawlHints({
  // The page always shows the field for a question.
  neverEmpty: ['hey-brivo'],
  routes: {
    // Without `isDraft`, the page would ask the question and open another page.
    'hey-brivo': { query: { content: 'Where do I park?', isDraft: 'true' }, optionalRequests: /is_public/ },
    // The example questions in the field.
    'browse.questions': { optionalRequests: /is_public/ },
  },
});
