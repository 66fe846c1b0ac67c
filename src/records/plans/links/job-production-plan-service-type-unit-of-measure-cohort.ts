import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

export class JobProductionPlanServiceTypeUnitOfMeasureCohort extends record(
  'job-production-plan-service-type-unit-of-measure-cohort',
  {
    jobProductionPlan: belongsTo('job-production-plan', {
      inverse: 'jobProductionPlanServiceTypeUnitOfMeasureCohorts',
    }),
    serviceTypeUnitOfMeasureCohort: belongsTo('service-type-unit-of-measure-cohort'),
  },
) {}
