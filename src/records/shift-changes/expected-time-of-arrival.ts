import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';

/** When the driver expects to reach the start site. Drivers can also say that they do not know. */
export class ExpectedTimeOfArrival extends record('expected-time-of-arrival', {
  expectedAt: dateTime,
  unsure: boolean,
  note: string,
  createdAt: dateTime({ readOnly: true }),
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'expectedTimeOfArrivals' }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      tenderJobScheduleShift: validates.presence(),
      expectedAt: !this.unsure && validates.presence(),
    }));
  }

  get addressTimeZoneId(): Zone | null {
    return this.tenderJobScheduleShift?.timeZoneId ?? null;
  }
}
