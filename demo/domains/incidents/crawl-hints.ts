import { crawlHints } from '@demo/engine/crawl-hints';

export const incidentCrawlHints = crawlHints({
  routes: {
    'production-incidents.search': { skip: 'It only forwards to the list' },
  },
  // A new incident begins with the choice of its type, and only then is a form.
  neverEmpty: ['incidents.default-assignees', 'incidents.new', 'production-incidents.new'],
});
