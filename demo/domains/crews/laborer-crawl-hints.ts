import { crawlHints } from '@demo/engine/crawl-hints';

export const laborerCrawlHints = crawlHints({
  routes: {
    'laborers.show': {
      params: (db) => ({
        user_id: db.where('laborers', { organization: db.get('customers', 1) })[0]?.one('user'),
      }),
    },
  },
});
