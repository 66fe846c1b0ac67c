import { crawlHints } from '@demo/engine/crawl-hints';

export const assistantCrawlHints = crawlHints({
  // The page always shows a field, in which the draft waits.
  neverEmpty: ['hey-brivo'],
  routes: {
    // Without this it would ask its text and lead on.
    'hey-brivo': { query: { content: 'Where do I park?', isDraft: 'true' }, optionalRequests: /is_public/ },
    // The examples in the field where a question is typed.
    'browse.questions': { optionalRequests: /is_public/ },
  },
});
