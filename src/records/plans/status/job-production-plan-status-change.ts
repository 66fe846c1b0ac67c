import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** An entry of a plan's history. Only the server writes them. */
export class JobProductionPlanStatusChange extends record('job-production-plan-status-change', {
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanStatusChanges' }),
  jobProductionPlanCancellationReasonType: belongsTo('job-production-plan-cancellation-reason-type'),
}, { is: ['status-change'] }) {}
