import { crawlHints } from '@demo/engine/crawl-hints';

export const incidentCrawlHints = crawlHints({
  routes: {
    'production-incidents.search': { skip: 'It only forwards to the list' },
  },
  // The page first asks for the type of the incident, and shows the form after that.
  neverEmpty: ['incidents.default-assignees', 'incidents.new', 'production-incidents.new'],
});
