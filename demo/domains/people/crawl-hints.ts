import { crawlHints } from '@demo/engine/crawl-hints';

export const peopleCrawlHints = crawlHints({
  routes: {
    // What the organization goes on naming a member for who leaves.
    'memberships.show.edit.destroy': {
      optionalRequests: /default-\w+-contact|^\/v1\/(job-production-plans|laborers|labor-requirements)\?/,
    },
  },
});
