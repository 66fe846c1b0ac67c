import { crawlHints } from '@demo/engine/crawl-hints';

const FORWARDS = { skip: 'It only forwards to its first report' };

export const reportsCrawlHints = crawlHints({
  routes: { 'monitor.trucker-management.index': FORWARDS, 'monitor.volume.index': FORWARDS },
});
