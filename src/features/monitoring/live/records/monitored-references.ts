import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { convertQuantityToMetric, type QuantityConversion } from '@lib/units/quantity';
import { LOVE_SLUG } from '@records/shift-feedback/shift-feedback-reason';

export class MonitoredCustomer extends lightCopy(
  'job-production-plan-monitoring',
  'customer',
  ['companyName'],
  {
    broker: belongsTo('broker', { sync: true }),
  },
  { is: ['subject'] },
) {}

export class MonitoredBranch extends lightCopy(
  'job-production-plan-monitoring',
  'broker',
  [],
  {},
  { is: ['subject'] },
) {}

export class MonitoredProject extends lightCopy(
  'job-production-plan-monitoring',
  'project',
  ['name', 'number'],
  { jobProductionPlans: hasMany('job-production-plan', { inverse: 'project', sync: true }) },
  {
    is: ['developer-reference-subject'],
    ignoreFields: ['jobProductionPlans', 'developerReferences'],
  },
) {}

export class MonitoredMaterialSite extends lightCopy(
  'job-production-plan-monitoring',
  'material-site',
  ['name', 'addressLatitude', 'addressLongitude'],
  { materialSupplier: belongsTo('material-supplier') },
  { is: ['has-coordinates'] },
) {}

export class MonitoredJobSite extends lightCopy(
  'job-production-plan-monitoring',
  'job-site',
  ['name', 'address', 'addressLatitude', 'addressLongitude'],
  {},
  { is: ['has-coordinates'] },
) {}

export class MonitoredUnit extends lightCopy('job-production-plan-monitoring', 'unit-of-measure', [
  'name',
  'abbreviation',
  'metric',
]) {
  convertQuantityToMetric(conversion: QuantityConversion): number | undefined {
    return convertQuantityToMetric(this, conversion);
  }
}

export class MonitoredUser extends lightCopy(
  'job-production-plan-monitoring',
  'user',
  ['name', 'mobileNumber', 'hasDevice'],
  {},
  { is: ['has-driver-facts', 'material-transaction-source'] },
) {}

export class MonitoredRawTicket extends lightCopy(
  'job-production-plan-monitoring',
  'raw-material-transaction',
  [],
  {},
  { is: ['material-transaction-source'] },
) {}

export class MonitoredReportDispatch extends lightCopy(
  'job-production-plan-monitoring',
  'ticket-report-dispatch',
  [],
  {},
  { is: ['material-transaction-source'] },
) {}

export class MonitoredLaborer extends lightCopy('job-production-plan-monitoring', 'laborer', [], {
  user: belongsTo('user', { sync: true }),
}) {}

export class MonitoredTrailer extends lightCopy('job-production-plan-monitoring', 'trailer', ['number'], {
  trailerClassification: belongsTo('trailer-classification', { sync: true }),
}) {}

export class MonitoredJob extends lightCopy('job-production-plan-monitoring', 'job', [], {
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
}) {}

/** A plan with the fields that `PlanSelector` needs. */
export class SelectablePlan extends lightCopy(
  'job-production-plan-monitoring.selector',
  'job-production-plan',
  ['jobName'],
) {}

export class MonitoredFeedbackReason extends lightCopy(
  'job-production-plan-monitoring',
  'shift-feedback-reason',
  ['kind', 'name', 'slug'],
) {
  get isLove(): boolean {
    return this.slug === LOVE_SLUG;
  }
}

export const PlainCopies = lightCopies('job-production-plan-monitoring', {
  trucker: ['companyName'],
  'material-supplier': [],
  'material-type': ['displayName', 'baseQualifiedName', 'lbsPerCubicFoot'],
  'trailer-classification': ['name'],
  tractor: ['number'],
  'cost-code': ['code'],
  'expected-time-of-arrival': ['expectedAt', 'createdAt', 'note'],
});
