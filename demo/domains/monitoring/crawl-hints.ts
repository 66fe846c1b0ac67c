import type { Rows } from '@demo/database/row';
import { crawlHints } from '@demo/engine/crawl-hints';

/** The live plan, found without its name, which the hostile crawl replaces. */
const observedPlanOf = (db: Rows) =>
  db.all('job-production-plans').find((plan) => plan.number('job-site-waiting-minutes-mean'));

export const monitoringCrawlHints = crawlHints({
  routes: {
    'monitor.job-production-plan-monitoring': { query: (db) => ({ planId: observedPlanOf(db)?.id ?? '' }) },
  },
});
