import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class JobProductionPlanSafetyRisk extends record('job-production-plan-safety-risk', {
  description: string,
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanSafetyRisks' }),
}) {}
