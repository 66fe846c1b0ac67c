import { crawlHints } from '@demo/engine/crawl-hints';

export const peopleCrawlHints = crawlHints({
  routes: {
    // The page also asks for the duties for which a member who leaves is named.
    'memberships.show.edit.destroy': {
      optionalRequests: /default-\w+-contact|^\/v1\/(job-production-plans|laborers|labor-requirements)\?/,
    },
  },
});
