import { belongsTo, meta } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class MonitoredCustomer extends lightCopy(
  'job-production-plan-monitoring',
  'customer',
  ['companyName'],
  {
    broker: belongsTo('broker', { sync: true }),
  },
) {}

export class MonitoredBranch extends lightCopy('job-production-plan-monitoring', 'broker') {}

export class MonitoredTrucker extends lightCopy('job-production-plan-monitoring', 'trucker', [
  'companyName',
]) {}

export class MonitoredJobSite extends lightCopy('job-production-plan-monitoring', 'job-site', [
  'name',
  'address',
  'addressLatitude',
  'addressLongitude',
]) {}

export class MonitoredMaterialSite extends lightCopy('job-production-plan-monitoring', 'material-site', [
  'name',
  'addressLatitude',
  'addressLongitude',
]) {}

export class MonitoredMaterialType extends lightCopy('job-production-plan-monitoring', 'material-type', [
  'displayName',
  'lbsPerCubicFoot',
]) {}

export class MonitoredUnit extends lightCopy('job-production-plan-monitoring', 'unit-of-measure', [
  'name',
  'abbreviation',
  'metric',
]) {}

export class MonitoredUser extends lightCopy(
  'job-production-plan-monitoring',
  'user',
  ['name', 'mobileNumber'],
  {
    meta: meta<{ driver_experience: { driver_days: number } | null }>(),
  },
) {
  get isNewDriver(): boolean {
    return (this.meta.driver_experience?.driver_days ?? Infinity) < 3;
  }
}

export class MonitoredLaborer extends lightCopy('job-production-plan-monitoring', 'laborer', [], {
  user: belongsTo('user', { sync: true }),
}) {}

export class MonitoredTrailer extends lightCopy('job-production-plan-monitoring', 'trailer', ['number'], {
  trailerClassification: belongsTo('trailer-classification', { sync: true }),
}) {}

export class MonitoredTrailerClassification extends lightCopy(
  'job-production-plan-monitoring',
  'trailer-classification',
  ['name'],
) {}

export class MonitoredTractor extends lightCopy('job-production-plan-monitoring', 'tractor', ['number']) {}

export class MonitoredJob extends lightCopy('job-production-plan-monitoring', 'job') {}

export class MonitoredFeedbackReason extends lightCopy(
  'job-production-plan-monitoring',
  'shift-feedback-reason',
  ['name'],
) {}

/** A plan as the selector lists it. */
export class SelectablePlan extends lightCopy(
  'job-production-plan-monitoring.selector',
  'job-production-plan',
  ['jobName'],
) {}
