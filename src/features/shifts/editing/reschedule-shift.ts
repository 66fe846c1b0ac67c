import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { reopenCheckInOfShift } from '@features/plans/schedule-change/reopen-check-ins';
import type { Maybe } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';
import type { TimedShift } from '../frame/shift';

/** Moves a planned shift. `shown` is the shift or one of its offers. If the day changes, the driver has to check in again. */
export function* rescheduleShift(
  shown: TimedShift & Pick<Owner, 'use'>,
  jobScheduleShiftId: Maybe<string>,
  newStartAt: Maybe<Date>,
): Flow {
  const move = { from: shown.startAt, to: newStartAt, zone: zoneOf(shown) };
  const change = shown.use(Store).create('job-schedule-shift-start-at-change');

  yield* saveValues(change, { jobScheduleShiftId, newStartAt });
  yield* reopenCheckInOfShift(shown, jobScheduleShiftId, move);
}
