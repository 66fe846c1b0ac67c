import { crawlHints } from '@demo/engine/crawl-hints';

export const plantCrawlHints = crawlHints({ neverEmpty: ['material-sites.show.transaction-rate-summary'] });
