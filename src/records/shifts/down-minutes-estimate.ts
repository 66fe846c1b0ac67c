import { lazy } from '@core/reactive/lazy';
import { belongsTo, dateTime, number } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

/** Saving one asks the server how long the truck could not work between two times. The answer is in `minutes`. */
export class DownMinutesEstimate extends record(
  'down-minutes-estimate',
  {
    timeCardStartAt: dateTime,
    timeCardEndAt: dateTime,
    minutes: number({ readOnly: true }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),
  },
  { isInquiry: true },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ tenderJobScheduleShift: validates.presence() }));
  }
}
