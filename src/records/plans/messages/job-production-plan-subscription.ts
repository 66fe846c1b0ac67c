import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

export class JobProductionPlanSubscription extends record('job-production-plan-subscription', {
  user: belongsTo('user'),
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanSubscriptions' }),
  createdVia: belongsTo('created-via', { polymorphic: true }),
}) {
  /** The reason for the subscription. For example, "project" means that the user subscribes to the plan's project. */
  get type(): string | undefined {
    return this.createdViaModelName?.split('-').slice(0, -1).join(' ');
  }
}
