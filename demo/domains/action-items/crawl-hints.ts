import { crawlHints } from '@demo/engine/crawl-hints';

export const actionItemCrawlHints = crawlHints({
  routes: {
    'action-items.show.edit.edit': { skip: 'It only forwards to the form' },
    // The list asks for changes of the last seven days, on the reader's own clock.
    'users.show.action-items': { readersRequests: /^\/v1\/action-items\?/ },
  },
});
