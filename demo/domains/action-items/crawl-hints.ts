import { crawlHints } from '@demo/engine/crawl-hints';

export const actionItemCrawlHints = crawlHints({
  routes: {
    'action-items.show.edit.edit': { skip: 'It only forwards to the form' },
    // What has changed in the last seven days, by the reader's own clock.
    'users.show.action-items': { readersRequests: /^\/v1\/action-items\?/ },
  },
});
