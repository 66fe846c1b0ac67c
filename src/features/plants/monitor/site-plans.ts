import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { metaQuery } from '@data/server/meta-query';
import type { Day } from '@lib/dates/day';
import { uniqBy } from '@lib/lists/uniq';
import { statusGroup } from '@records/plans/status/plan-statuses';
import type { MaterialSite } from '@records/sites/material-site';
import { JOB_PLAN_INCLUDES } from './site-day-includes';

export type SitePlan = RecordOf<'material-site-monitoring.job-production-plan'>;

/** Plans in these statuses do not count for a site's day. */
export const OFF_CHART_STATUSES = statusGroup('rejected', 'scrapped', 'abandoned', 'cancelled');

/** Loads the day's plans that load at a site or deliver to one of its job sites, with their trucks. */
export function* loadSitePlans(app: App, site: MaterialSite, date: Day): Flow<SitePlan[]> {
  const jobSiteIds = site.idsOf('jobSites').join(',');
  const plansOf = (filter: object) =>
    app.use(QueryAll).perform('material-site-monitoring.job-production-plan', {
      filter: { 'start-on': date, ...filter },
      include: JOB_PLAN_INCLUDES,
      meta: {
        ...metaQuery('job-production-plan', 'checksum_difference'),
        ...metaQuery('material-transaction', 'material_type_display_name'),
        ...metaQuery('trailer', 'raw_truck_name_statistics'),
      },
    });

  const plans = [
    ...(yield* plansOf({ 'material-site': site.id })),
    ...(jobSiteIds ? yield* plansOf({ 'job-site': jobSiteIds }) : []),
  ];
  return uniqBy(plans, 'id').filter(({ status }) => !OFF_CHART_STATUSES.has(status));
}
