import { lazy } from '@core/reactive/lazy';
import { belongsTo } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

export class JobProductionPlanTimeCardApprover extends record('job-production-plan-time-card-approver', {
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanTimeCardApprovers' }),
  user: belongsTo('user'),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ jobProductionPlan: validates.presence(), user: validates.presence() }));
  }
}
