import type { Flow, Run } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import type { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import { chunk } from '@lib/lists/chunk';
import type { Cycle } from './construct-cycles';
import type { ReportPlan } from './records/driver-movement-report';

/** The pages are small, because each plan comes with all its trips and tickets. */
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

/** Loads plans with the records from which their cycles are calculated. */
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

export interface TrackedPlans {
  plans: readonly ReportPlan[];
  cycles: readonly Cycle[];
}

/**
 * Loads plans and calculates their cycles. It pauses after every few plans. Otherwise a whole week would freeze the page for
 * seconds.
 */
export function* loadTrackedPlans(queryAll: QueryAll, filter: Query['filter']): Flow<TrackedPlans> {
  const plans = yield* loadReportPlans(queryAll, filter);
  const cycles: Cycle[] = [];

  for (const some of chunk(plans, PLANS_PER_PAGE)) {
    yield* sleep(0);
    cycles.push(...some.flatMap((plan) => plan.cyclesAndMovementFragments));
  }

  return { plans, cycles };
}
