import type { Run } from '@core/tasks/run';
import type { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import type { ReportPlan } from './records/driver-movement-report';

/** Each plan brings all its trips and tickets along. */
const PLANS_PER_PAGE = 30;

const INCLUDES = [
  'project',
  'job-production-plan-material-sites.material-site',
  'job-production-plan-material-types.material-type',
  'tender-job-schedule-shifts.accepted-trucker',
  'tender-job-schedule-shifts.seller-operations-contact',
  'tender-job-schedule-shifts.time-cards',
  'tender-job-schedule-shifts.trips.origin',
  'tender-job-schedule-shifts.trips.destination',
  'tender-job-schedule-shifts.trips.material-transactions.material-type',
];

/** Plans with all that their cycles are built from. */
export function loadReportPlans(
  queryAll: QueryAll,
  filter: Query['filter'],
  { withObservations = true } = {},
): Run<ReportPlan[]> {
  return queryAll.perform('driver-movement-report.job-production-plan', {
    filter,
    include: [...(withObservations ? ['driver-movement-observation'] : []), ...INCLUDES].join(','),
    sort: 'start-on',
    page: { limit: PLANS_PER_PAGE },
  });
}
