import { sortBy } from '@lib/lists/sort-by';
import type { ViewShift } from '@records/lineup-view/shift';
import type { MovableDriverOption } from './moved-driver-shift-form';

/** The drivers of accepted shifts. Load the shifts with `SHIFT_META`. */
export function movableDriversOf(shifts: readonly ViewShift[]): MovableDriverOption[] {
  const options = shifts.flatMap((shift) => {
    const { acceptedBrokerTenderJobScheduleShiftId: id, meta } = shift;
    const isMovable = !shift.cancelledAt && shift.hasDriver;

    return id && isMovable ? [{ ...meta.accepted_shift_assignment, tender_job_schedule_shift_id: id }] : [];
  });

  return sortBy(options, (option) => option.driver_name);
}
