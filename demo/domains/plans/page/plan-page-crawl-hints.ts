import { crawlHints } from '@demo/engine/crawl-hints';

const PLAN = 'browse.branches.show.customers.show.job-production-plans.show';
const RETIRED = { skip: 'A retired address shows nothing of its own' };

export const planPageCrawlHints = crawlHints({
  neverEmpty: ['job-production-plans.duplicate', 'job-production-plans.dunra'],
  routes: {
    // The form reads earlier plans of the job to suggest values for blank fields.
    [`${PLAN}.edit`]: { optionalRequests: /^\/v1\/job-production-plans\?filter\[jobNumber\]/ },
    // Without the project's own descriptions, the cost codes have those of the customer.
    [PLAN]: { optionalRequests: /^\/v1\/project-cost-codes\?/ },
    // The form asks once more whether a colleague has just added the meeting, and begins with the crew as attendees.
    [`${PLAN}.safety-meeting`]: {
      optionalRequests: /\/safety-meeting$|\/labor-requirements\?|^\/v1\/laborers\?/,
    },
    [`${PLAN}.production-incidents`]: RETIRED,
    [`${PLAN}.production-incidents.new`]: RETIRED,
    [`${PLAN}.production-incidents.show`]: RETIRED,
    [`${PLAN}.truck-locations`]: RETIRED,
  },
});
