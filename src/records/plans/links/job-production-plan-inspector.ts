import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A user of the developer who inspects the plan's tickets. */
export class JobProductionPlanInspector extends record('job-production-plan-inspector', {
  /** The server has no relationship for this, only an attribute. */
  jobProductionPlanId: string,
  user: belongsTo('user'),
}) {}
