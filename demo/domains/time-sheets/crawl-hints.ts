import { crawlHints } from '@demo/engine/crawl-hints';

export const timeSheetCrawlHints = crawlHints({
  routes: {
    // The machine that a new line of a laborer's sheet proposes, and the warning about time off.
    'time-sheets.show': {
      optionalRequests:
        /^\/v1\/(labor-requirements\/\d+\/equipment-requirements|resource-unavailabilities\?)/,
    },
  },
});
