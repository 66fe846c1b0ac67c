import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { Store } from '@data/store/store';
import { earliest, isBefore } from '@lib/dates/compare-dates';
import { addHours, startOfMinute } from '@lib/dates/instant';
import { Clock } from '@platform/clock/clock';
import { LONGEST_DELAY_HOURS, USUAL_SHIFT_HOURS } from './implied-times';

/**
 * Returns when a driver's work ended that began at `startAt`: now, or at the check-in to the next shift. If that is more than four
 * hours after the planned end, the driver has forgotten to check out. Then this returns null, and the driver has to enter the end.
 */
export function* checkOutTime(
  shift: RecordOf<'tender-job-schedule-shift'>,
  startAt: Date,
): Flow<Date | null> {
  const now = startOfMinute(shift.use(Clock).now());
  if (now <= startAt) return null;

  // The next shift may be after midnight or for another trucker, so it need not be in the same driver day.
  const load = shift.use(Store).query('tender-job-schedule-shift', {
    filter: {
      'seller-operations-contact': shift.sellerOperationsContactId,
      cancelled: false,
      'end-at-min': startAt.toISOString(),
      'shift-starts-before': now.toISOString(),
    },
  });
  const nextStarts = (yield* orIfFailed(load, []))
    .filter(({ id }) => id !== shift.id)
    .map(({ impliedTimeCardStartAt: at }) => (isBefore(startAt, at) ? at : null));

  const endAt = earliest([now, ...nextStarts]) ?? now;
  const plannedEndAt = shift.endAt ?? addHours(startAt, USUAL_SHIFT_HOURS);

  return endAt <= addHours(plannedEndAt, LONGEST_DELAY_HOURS) ? endAt : null;
}
