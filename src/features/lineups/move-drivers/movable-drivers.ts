import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { ViewShift } from '@records/lineup-view/shift';

/** A driver who is at work on another shift. */
export interface MovableDriverOption {
  tender_job_schedule_shift_id: string | number;
  driver_name?: Maybe<string>;
  trailer_number?: Maybe<string>;
  tractor_number?: Maybe<string>;
  /** When that shift starts. It tells the shifts of one driver apart. */
  startAt?: Maybe<Date>;
}

/** The drivers of accepted shifts. Load the shifts with `SHIFT_META`. */
export function movableDriversOf(shifts: readonly ViewShift[]): MovableDriverOption[] {
  const options = shifts.flatMap((shift) => {
    const { acceptedBrokerTenderJobScheduleShiftId: id, meta, startAt } = shift;
    const isMovable = !shift.cancelledAt && shift.hasDriver;

    return id && isMovable
      ? [{ ...meta.accepted_shift_assignment, tender_job_schedule_shift_id: id, startAt }]
      : [];
  });

  return sortBy(options, (option) => option.driver_name);
}
