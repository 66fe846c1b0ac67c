import { crawlHints } from '@demo/engine/crawl-hints';

export const supplierCrawlHints = crawlHints({ neverEmpty: ['base-materials-requiring-mix-design'] });
