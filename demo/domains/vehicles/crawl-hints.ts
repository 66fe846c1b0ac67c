import { crawlHints } from '@demo/engine/crawl-hints';

// Even an emptied company keeps the trucker's default trailer, and with it that trailer's tractor.
export const vehicleCrawlHints = crawlHints({ neverEmpty: ['equipment.tractors', 'equipment.trailers'] });
