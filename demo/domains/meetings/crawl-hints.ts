import { crawlHints } from '@demo/engine/crawl-hints';

export const meetingCrawlHints = crawlHints({
  routes: {
    meetings: { readersRequests: /^\/v1\/meetings\?/ },
    now: { readersRequests: /^\/v1\/meetings\?/ },
  },
});
