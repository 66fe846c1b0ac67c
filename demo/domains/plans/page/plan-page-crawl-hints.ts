import { crawlHints } from '@demo/engine/crawl-hints';

const PLAN = 'browse.branches.show.customers.show.job-production-plans.show';
const RETIRED = { skip: 'A retired address shows nothing of its own' };

export const planPageCrawlHints = crawlHints({
  neverEmpty: ['job-production-plans.duplicate', 'job-production-plans.dunra'],
  routes: {
    // The form reads earlier plans of the job to suggest values for blank fields.
    [`${PLAN}.edit`]: { optionalRequests: /^\/v1\/job-production-plans\?filter\[jobNumber\]/ },
    [`${PLAN}.production-incidents`]: RETIRED,
    [`${PLAN}.production-incidents.new`]: RETIRED,
    [`${PLAN}.production-incidents.show`]: RETIRED,
    [`${PLAN}.truck-locations`]: RETIRED,
  },
});
