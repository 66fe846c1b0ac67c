import { lazy } from '@core/reactive/lazy';
import { belongsTo, dateTime, hasMany } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

export class JobScheduleShiftStartAtChange extends record(
  'job-schedule-shift-start-at-change',
  {
    newStartAt: dateTime,
    jobScheduleShift: belongsTo('job-schedule-shift'),
    communications: hasMany('communication'),
  },
  { is: ['communication-subject'] },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      jobScheduleShift: validates.presence(),
      newStartAt: validates.presence(),
    }));
  }

  /** The new start differs from the shift's own and, where the shift has a window, lies within it. */
  get isWorthSaving(): boolean {
    const { newStartAt, jobScheduleShift: shift } = this;
    if (!newStartAt || newStartAt.getTime() === shift?.startAt?.getTime()) return false;
    if (!shift?.startAtMin || !shift.startAtMax) return true;

    return shift.startAtMin <= newStartAt && newStartAt <= shift.startAtMax;
  }
}
