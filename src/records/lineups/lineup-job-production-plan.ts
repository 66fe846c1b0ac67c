import { belongsTo, boolean } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** A plan's place on a lineup. Destroying it takes the plan off. */
export class LineupJobProductionPlan extends record('lineup-job-production-plan', {
  isDeletable: boolean({ readOnly: true }),
  lineup: belongsTo('lineup', { inverse: 'lineupJobProductionPlans' }),
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'lineupJobProductionPlan' }),
}) {
  get jobProductionPlanStartTime(): Maybe<string> {
    return this.jobProductionPlan?.startTime;
  }
}
