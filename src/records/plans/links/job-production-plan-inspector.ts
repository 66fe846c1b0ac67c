import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A user of the plan's developer who checks its tickets. */
export class JobProductionPlanInspector extends record('job-production-plan-inspector', {
  /** An attribute, not a relationship. */
  jobProductionPlanId: string,
  user: belongsTo('user'),
}) {}
