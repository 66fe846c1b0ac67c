import { crawlHints } from '@demo/engine/crawl-hints';

export const telematicsCrawlHints = crawlHints({
  routes: {
    'integrations.keep-truckin': { skip: 'It only forwards to the vehicles' },
    'keep-truckin.vehicle-matcher': { skip: undefined },
    'keep-truckin.user-matcher': { skip: undefined },
  },
});
