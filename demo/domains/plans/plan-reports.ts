import { crawlHints } from '@demo/engine/crawl-hints';
import { resource } from '@demo/engine/resource';

export const planStatusChangeFilters = resource('job-production-plan-status-changes', {
  filters: { customer: 'job-production-plan.customer', 'start-on': 'job-production-plan.start-on' },
});

export const oldIncidentCrawlHints = crawlHints({
  routes: { 'customers.show.production-incidents': { skip: 'An old address shows nothing of its own' } },
});
