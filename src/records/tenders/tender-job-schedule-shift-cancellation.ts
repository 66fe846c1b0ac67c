import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

export class TenderJobScheduleShiftCancellation extends record('tender-job-schedule-shift-cancellation', {
  skipTruckerNotifications: boolean({ default: false }),
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ tenderJobScheduleShift: validates.presence() }));
  }
}
