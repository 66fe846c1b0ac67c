import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { StatusChange } from '@records/status-changes/status-change';

export class JobProductionPlanStatusChange extends record(
  'job-production-plan-status-change',
  {
    jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanStatusChanges' }),
    jobProductionPlanCancellationReasonType: belongsTo('job-production-plan-cancellation-reason-type'),
  },
  { extends: StatusChange },
) {}
