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
}
