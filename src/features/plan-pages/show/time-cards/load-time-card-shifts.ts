import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import type { IncludeTree } from '@data/records/includes';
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

  const answers = yield* all(
    [false, true].map((cancelled) =>
      queryAll.perform('tender-job-schedule-shift', {
        filter: { ...acceptedShiftsFilter(plan.id), cancelled },
        include: 'accepted-trucker,seller-operations-contact,time-cards',
        meta: { tender_job_schedule_shift: 'calculations' },
      }),
    ),
  );
  const shifts = answers.flat();

  if (shifts.some((shift) => shift.timeCards.length > 0)) {
    yield* queryAll.perform('time-card', {
      filter: { 'tender-job-schedule-shift': shifts.map(({ id }) => id).join(',') },
      sort: 'start-at',
      include: TIME_CARD_INCLUDES,
    });
  }

  return shifts;
}
