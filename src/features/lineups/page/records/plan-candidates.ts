import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class CandidatePlan extends lightCopy(
  'plan-candidates-only',
  'job-production-plan',
  // prettier-ignore
  [
    'status', 'jobName', 'jobNumber', 'startAt', 'startTime', 'timeZoneId', 'requiresTrucking', 'customer', 'planner', 'jobSite',
    'jobProductionPlanMaterialTypes', 'meta',
  ],
  { lineupJobProductionPlans: hasMany('lineup-job-production-plan', { sync: true }) },
) {
  get lineupJobProductionPlan(): CandidateEntry | undefined {
    return this.lineupJobProductionPlans[0];
  }
}

export class CandidateEntry extends lightCopy(
  'plan-candidates-only',
  'lineup-job-production-plan',
  ['isDeletable', 'lineup'],
  {
    jobProductionPlan: belongsTo('job-production-plan', { inverse: 'lineupJobProductionPlans', sync: true }),
  },
) {}

export class CandidateMaterial extends lightCopy(
  'plan-candidates-only',
  'job-production-plan-material-type',
  ['materialType', 'materialSite', 'displayName'],
) {}

export class CandidateMaterialType extends lightCopy('plan-candidates-only', 'material-type', ['name']) {}

export class CandidateMaterialSite extends lightCopy('plan-candidates-only', 'material-site', ['name']) {}

export class CandidateJobSite extends lightCopy('plan-candidates-only', 'job-site', ['name']) {}

export class CandidateCustomer extends lightCopy('plan-candidates-only', 'customer', ['companyName']) {}

export class CandidatePlanner extends lightCopy('plan-candidates-only', 'user', ['name']) {}
