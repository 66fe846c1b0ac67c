import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';

/** Loads the tenders as well, because they tell which offers were accepted. */
export function* loadAcceptedShifts(
  plan: RecordOf<'job-production-plan'>,
): Flow<RecordOf<'tender-job-schedule-shift'>[]> {
  yield* plan.reload({ include: 'tender-job-schedule-shifts,tender-job-schedule-shifts.tender' });

  return plan.brokerShiftsAccepted;
}
