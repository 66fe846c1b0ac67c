import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';

/** Whether an offer was accepted is told by its tender, so both are loaded. */
export function* loadAcceptedShifts(
  plan: RecordOf<'job-production-plan'>,
): Flow<RecordOf<'tender-job-schedule-shift'>[]> {
  yield* plan.reload({ include: 'tender-job-schedule-shifts,tender-job-schedule-shifts.tender' });

  return plan.brokerShiftsAccepted;
}
