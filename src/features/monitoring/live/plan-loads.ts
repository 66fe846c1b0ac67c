import type { Flow } from '@core/tasks/run';
import { all, settled } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import type { Changes } from '@data/polling/incremental-load';
import type { Store } from '@data/store/store';
import { OF_ANY_STATUS } from '@records/plans/status/plan-statuses';
import type { MonitoredPlan } from './records/monitored-plan';

const SHIFT_INCLUDES = [
  'service-events',
  'service-events.created-by',
  'seller-operations-contact',
  'accepted-trucker',
  'trailer',
  'trailer.trailer-classification',
  'tractor',
  'job-schedule-shift',
  'job-schedule-shift.job',
  'tender',
  'time-cards',
  'shift-feedbacks',
  'shift-feedbacks.created-by',
  'shift-feedbacks.reason',
  'trucker-shift-set',
];

const TICKET_INCLUDES = [
  'tender-job-schedule-shift',
  'material-type',
  'material-site',
  'job-production-plan-material-type',
  'material-unit-of-measure-quantities.unit-of-measure',
];

const PLAN_INCLUDES = [
  'customer.broker',
  'job-site',
  'jobs',
  'incidents.tender-job-schedule-shift',
  'assigned-laborers.user',
  'driver-movement-observation',
  'job-production-plan-job-site-location-estimate',
  'job-production-plan-broadcast-messages.created-by',
  'job-production-plan-material-sites.material-site',
  'job-production-plan-material-types.material-site',
  'job-production-plan-material-types.material-type',
  'job-production-plan-segments.material-site',
  'job-production-plan-segments.material-type',
  'job-production-plan-segments.production-measurement',
  ...[...SHIFT_INCLUDES, 'incidents'].map((path) => `tender-job-schedule-shifts.${path}`),
  ...TICKET_INCLUDES.map((path) => `material-transactions.${path}`),
];

const meta = {
  job_production_plan:
    'current_user_can_update,default_lbs_per_cubic_ft,default_job_production_plan_broadcast_message_recipients',
  job_production_plan_segment: 'net_productive_cycle_minutes',
  trucker_shift_set: 'shortfall_calculation_details',
  user: 'driver_experience',
};

/** Loads a plan with everything that its monitor shows. Returns null if the plan does not exist. */
export function* loadPlan(store: Store, id: string): Flow<MonitoredPlan | null> {
  const [plan] = yield* store.query('job-production-plan-monitoring.job-production-plan', {
    filter: { id, ...OF_ANY_STATUS },
    include: PLAN_INCLUDES.join(','),
    meta,
    page: { limit: 1 },
  });

  if (!plan) return null;

  // If the units cannot be loaded, the monitor shows quantities in tons.
  yield* settled(
    plan.reloadRelationship('jobProductionPlanDisplayUnitOfMeasures', { include: 'unit-of-measure' }),
  );
  return plan;
}

export function* loadChanges(plan: MonitoredPlan, changes: Changes): Flow {
  const queryAll = plan.use(QueryAll);
  const ofPlan = { 'job-production-plan': plan.id, ...changes };
  const jobIds = plan.idsOf('jobs');
  const shifts = { include: SHIFT_INCLUDES.join(','), meta };

  yield* all([
    queryAll.perform('job-production-plan-monitoring.material-transaction', {
      filter: ofPlan,
      include: ['job-production-plan', ...TICKET_INCLUDES].join(','),
    }),
    jobIds.length > 0
      ? queryAll.perform('job-production-plan-monitoring.tender-job-schedule-shift', {
          ...shifts,
          filter: { job: jobIds.join(','), ...changes },
        })
      : plan.reloadRelationship('tenderJobScheduleShifts', shifts),
    queryAll.perform('job-production-plan-monitoring.incident', {
      filter: ofPlan,
      include: 'job-production-plan,tender-job-schedule-shift',
      meta,
    }),
  ]);
}
