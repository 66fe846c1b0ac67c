import type { Owner } from '@core/services/owner';
import type { Flow, Run } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import { addHours } from '@lib/dates/instant';
import { isOfWindow, MOST_HOURS_EAST } from '../lineups/lineup-window';
import type { ViewLineup } from './lineup';
import type { ViewLineupShift, ViewShift } from './shift';

export const LINEUP_META = {
  customer: 'default_lineup_job_schedule_shift_is_brokered',
  job_production_plan: 'lineup,contacts,default_lbs_per_cubic_ft',
};

export const SHIFT_META = {
  lineup_job_schedule_shift: 'can_delete',
  job_schedule_shift: 'lineup_statuses,accepted_shift_assignment,time_card_status',
};

const withChildren = (path: string, children: readonly string[]) => [
  path,
  ...children.map((child) => `${path}.${child}`),
];

const ASSIGNMENT = ['seller-operations-contact', 'seller-operations-contact-draft', 'tractor', 'trailer'];

export const PLANS_QUERY = {
  meta: LINEUP_META,
  include: [
    ...withChildren('jobs', ['trailer-classifications']),
    'customer,default-trucker,planner,job-site,business-unit,trailer-classifications',
    ...withChildren('job-production-plan-material-types', [
      'material-type',
      'material-site',
      'material-site.material-supplier',
    ]),
    ...withChildren('job-production-plan-display-unit-of-measures', ['unit-of-measure']),
    ...withChildren('job-production-plan-segments', ['production-measurement']),
  ].join(','),
} satisfies Query;

/**
 * Loads a branch's lineups of one day or night. This includes customers further east, whose day starts up to six hours earlier.
 */
export function loadLineupsOfWindow(
  owner: Pick<Owner, 'use'>,
  branchId: string,
  window: { startAtMin: Date; startAtMax: Date },
  query: Pick<Query, 'include'> = {},
): Run<ViewLineup[]> {
  return owner.use(QueryAll).perform('lineup-view-only.lineup', {
    ...query,
    filter: {
      broker: branchId,
      'start-at-min-min': addHours(window.startAtMin, -MOST_HOURS_EAST).toISOString(),
      'start-at-min-max': window.startAtMax.toISOString(),
    },
    only: (lineup) => isOfWindow(lineup, window),
  });
}

export function* loadShiftsOfJobs(owner: Pick<Owner, 'use'>, jobIds: readonly string[]): Flow<ViewShift[]> {
  return yield* owner.use(QueryAll).perform('lineup-view-only.job-schedule-shift', {
    ids: { job: jobIds },
    meta: SHIFT_META,
    include: [
      'trailer-classification',
      ...withChildren('tender-job-schedule-shifts', [...ASSIGNMENT, 'broker-tender.seller']),
      ...withChildren('accepted-broker-tender-job-schedule-shift', [
        ...ASSIGNMENT,
        'current-driver-assignment-acknowledgements',
      ]),
      ...withChildren('lineup-job-schedule-shift', ['driver', 'trailer-classification', 'trucker', 'lineup']),
      'start-site,file-attachments,project-labor-classification',
    ].join(','),
  });
}

export function* loadBalances(owner: Owner, planIds: readonly string[]): Flow {
  yield* owner.use(QueryAll).byIds('lineup-view-only.job-production-plan', planIds, {
    include: withChildren('actual-supply-demand-balance', ['job-production-plan']).join(','),
  });
}

export function* loadShiftsWaitingForDispatch(
  owner: Pick<Owner, 'use'>,
  lineupIds: readonly string[],
): Flow<ViewLineupShift[]> {
  return yield* owner.use(QueryAll).perform('lineup-view-only.lineup-job-schedule-shift', {
    ids: { lineup: lineupIds },
    filter: { is_ready_to_dispatch: true, without_lineup_dispatch_shift: true },
    include: 'lineup,trucker,job-schedule-shift.job.job-production-plan',
    meta: SHIFT_META,
  });
}

export function* reloadLineupShifts(
  owner: Pick<Owner, 'use'>,
  ids: readonly string[],
): Flow<ViewLineupShift[]> {
  return yield* owner.use(QueryAll).byIds('lineup-view-only.lineup-job-schedule-shift', ids, {
    meta: SHIFT_META,
    include: [
      ...withChildren('lineup-dispatch-shift', ['lineup-dispatch']),
      ...withChildren('job-schedule-shift', [
        'start-site',
        'lineup-job-schedule-shift',
        'job',
        'job.job-production-plan',
        'job.job-production-plan.lineup-job-production-plans',
      ]),
      'lineup,trucker,trailer-classification,driver',
    ].join(','),
  });
}
