import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

export class JobProductionPlanSubscription extends record('job-production-plan-subscription', {
  user: belongsTo('user'),
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanSubscriptions' }),
  createdVia: belongsTo('created-via', { polymorphic: true }),
}) {
  /** The kind of subscription that created this one, such as "project". */
  get type(): string | undefined {
    return this.createdViaModelName?.split('-').slice(0, -1).join(' ');
  }
}
