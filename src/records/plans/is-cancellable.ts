import type { RecordOf } from '@core/store/record-types';
import { isBefore } from '@lib/dates/compare-dates';

/** A live shift without a time card that has yet to start, or is known never to have been offered. */
export function isCancellable(shift: RecordOf<'job-schedule-shift'>, now: Date): boolean {
  if (shift.cancelledAt || shift.timeCardId) return false;

  return isBefore(now, shift.startAt) || wasNeverOffered(shift);
}

/** Reads the offers last: that would ask the server for those of each shift that came without them. */
function wasNeverOffered(shift: RecordOf<'job-schedule-shift'>): boolean {
  return (
    shift.hasReceived('tenderJobScheduleShifts') &&
    shift.idsOf('tenderJobScheduleShifts').length === 0 &&
    shift.tenderJobScheduleShifts.length === 0
  );
}
