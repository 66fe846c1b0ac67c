import type { RecordOf } from '@core/store/record-types';
import { isBefore } from '@lib/dates/compare-dates';

/** Whether a shift can be cancelled: it has no time card, and it has not begun or was never offered to anybody. */
export function isCancellable(shift: RecordOf<'job-schedule-shift'>, now: Date): boolean {
  if (shift.cancelledAt || shift.timeCardId) return false;

  return isBefore(now, shift.startAt) || wasNeverOffered(shift);
}

/** Checks first whether the offers were loaded. Otherwise, each shift would send a request for them. */
function wasNeverOffered(shift: RecordOf<'job-schedule-shift'>): boolean {
  return (
    shift.hasReceived('tenderJobScheduleShifts') &&
    shift.idsOf('tenderJobScheduleShifts').length === 0 &&
    shift.tenderJobScheduleShifts.length === 0
  );
}
