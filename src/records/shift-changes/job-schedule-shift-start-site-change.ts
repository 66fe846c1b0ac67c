import { lazy } from '@core/reactive/lazy';
import { belongsTo } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

export class JobScheduleShiftStartSiteChange extends record('job-schedule-shift-start-site-change', {
  jobScheduleShift: belongsTo('job-schedule-shift'),
  newStartSite: belongsTo(['job-site', 'material-site', 'parking-site']),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      jobScheduleShift: validates.presence(),
      newStartSite: validates.presence(),
    }));
  }
}
