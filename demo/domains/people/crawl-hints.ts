import { crawlHints } from '@demo/engine/crawl-hints';

export const peopleCrawlHints = crawlHints({
  routes: {
    // The page also asks which duties name the member who leaves.
    'memberships.show.edit.destroy': {
      optionalRequests:
        /default-\w+-contact|^\/v1\/(job-production-plans|laborers|labor-requirements|projects|action-items|customer-incident-default-assignees)\?/,
    },
  },
});
