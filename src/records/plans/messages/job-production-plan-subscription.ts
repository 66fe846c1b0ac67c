import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

export class JobProductionPlanSubscription extends record('job-production-plan-subscription', {
  user: belongsTo('user'),
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanSubscriptions' }),
  createdVia: belongsTo('created-via', { polymorphic: true }),
}) {
  /** What it arose through: "project" for a project subscription. */
  get type(): string | undefined {
    return this.createdViaModelName?.split('-').slice(0, -1).join(' ');
  }
}
