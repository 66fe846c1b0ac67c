import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';

type Plan = RecordOf<'job-production-plan'>;
type Shift = RecordOf<'tender-job-schedule-shift'>;

const WITH_ASSIGNMENTS: Query = {
  include: [
    {
      'tender-job-schedule-shifts': [
        'tender',
        'seller-operations-contact',
        'trailer',
        'job-schedule-shift.lineup-job-schedule-shift.driver',
      ],
    },
  ],
  meta: { job_schedule_shift: 'accepted_shift_assignment' },
};

const DETAILS = [
  'tender.seller',
  'trips.material-transactions',
  'trailer',
  'tractor',
  'job-schedule-shift.job',
  'seller-operations-contact',
  'time-cards',
];

/** Loads the shifts of a plan that truckers have accepted, and after them the cancelled ones. */
export function* loadAcceptedAndCancelledShifts(plan: Plan): Flow<Shift[]> {
  yield* plan.reload(WITH_ASSIGNMENTS);

  return [...plan.brokerShiftsAccepted, ...plan.brokerShifts.filter(({ cancelledAt }) => cancelledAt)];
}

/** Loads the accepted shifts of a plan with their trips, tickets and time cards. */
export function* loadShiftsWithWork(plan: Plan): Flow<Shift[]> {
  const shifts = yield* loadAcceptedAndCancelledShifts(plan);
  const ids = shifts.filter(({ cancelledAt }) => !cancelledAt).map(({ id }) => id);

  return yield* plan.use(QueryAll).byIds('tender-job-schedule-shift', ids, { include: DETAILS });
}
