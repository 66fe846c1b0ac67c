import { crawlHints } from '@demo/engine/crawl-hints';

export const incidentCrawlHints = crawlHints({
  routes: {
    'production-incidents.search': { skip: 'It only forwards to the list' },
  },
  neverEmpty: ['incidents.default-assignees'],
});
