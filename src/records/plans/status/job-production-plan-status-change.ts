import { belongsTo, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** An entry of a plan's history. Only the server writes them. */
export class JobProductionPlanStatusChange extends record('job-production-plan-status-change', {
  status: string,
  comment: string,
  changedAt: dateTime,
  changedBy: belongsTo('user'),
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanStatusChanges' }),
  jobProductionPlanCancellationReasonType: belongsTo('job-production-plan-cancellation-reason-type'),
}) {}
