import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

const FOLDER = 'trucking-forecast';

export class ForecastPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['startOn', 'status', 'customer'],
  {
    jobScheduleShifts: hasMany('job-schedule-shift', { inverse: 'jobProductionPlan', sync: true }),
  },
) {
  get validJobScheduleShifts() {
    return this.jobScheduleShifts.filter((shift) => shift.isManaged && !shift.cancelledAt);
  }
}

export class ForecastShift extends lightCopy(
  FOLDER,
  'job-schedule-shift',
  ['startDate', 'startAt', 'cancelledAt', 'timeZoneId', 'isManaged', 'trailerClassification'],
  {
    jobProductionPlan: belongsTo('job-production-plan'),
    startSite: belongsTo('site', { polymorphic: true }),
  },
  { ignoreFields: ['jobProductionPlan'] },
) {
  get isStartSiteMaterialSite(): boolean {
    return this.startSite?.modelName.endsWith('material-site') ?? false;
  }
}

export class ForecastTrailerClassification extends lightCopy(FOLDER, 'trailer-classification', ['name']) {}

export class ForecastCustomer extends lightCopy(FOLDER, 'customer', ['broker']) {}

export class ForecastBroker extends lightCopy(FOLDER, 'broker') {}
