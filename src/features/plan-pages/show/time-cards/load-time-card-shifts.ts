import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import type { IncludeTree } from '@data/records/includes';
import type { Query } from '@data/server/query';
import type { Plan } from '@features/plans/frame/plan';
import { acceptedShiftsFilter } from '@features/plans/summary/accepted-shifts-filter';

const TIME_CARD_INCLUDES: IncludeTree = [
  {
    'service-type-unit-of-measure-quantities.service-type-unit-of-measure': [
      'service-type',
      'unit-of-measure',
    ],
  },
  { 'tender-job-schedule-shift': ['trailer', 'tractor', 'job-schedule-shift'] },
  'time-card-cost-code-allocation',
];

/** A plan's accepted shifts with their time cards. A shift that was cancelled later may still have one. */
export function* loadTimeCardShifts(plan: Plan): Flow<readonly RecordOf<'tender-job-schedule-shift'>[]> {
  const queryAll = plan.use(QueryAll);

  yield* queryAll.perform('job-production-plan', {
    filter: { id: plan.id },
    include: 'tender-job-schedule-shifts.tender',
  });
  const acceptedIds = plan.brokerShifts.filter(({ tender }) => tender?.isAccepted).map(({ id }) => id);

  const query = (filter: Query['filter']) =>
    queryAll.perform('tender-job-schedule-shift', {
      filter,
      include: 'accepted-trucker,seller-operations-contact,time-cards',
      meta: { tender_job_schedule_shift: 'calculations' },
    });

  const [standing, cancelled = []] = yield* all([
    query(acceptedShiftsFilter(plan.id)),
    acceptedIds.length > 0 ? query({ id: acceptedIds.join(','), cancelled: true }) : undefined,
  ]);
  const shifts = [...standing, ...cancelled];

  if (shifts.some((shift) => shift.timeCards.length > 0)) {
    yield* queryAll.perform('time-card', {
      filter: { 'tender-job-schedule-shift': shifts.map(({ id }) => id).join(',') },
      sort: 'start-at',
      include: TIME_CARD_INCLUDES,
    });
  }

  return shifts;
}
