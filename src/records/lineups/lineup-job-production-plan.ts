import { belongsTo, boolean } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** Says that a plan is on a lineup. Delete it to take the plan off the lineup. */
export class LineupJobProductionPlan extends record('lineup-job-production-plan', {
  isDeletable: boolean({ readOnly: true }),
  lineup: belongsTo('lineup', { inverse: 'lineupJobProductionPlans' }),
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'lineupJobProductionPlan' }),
}) {
  get jobProductionPlanStartTime(): Maybe<string> {
    return this.jobProductionPlan?.startTime;
  }
}
