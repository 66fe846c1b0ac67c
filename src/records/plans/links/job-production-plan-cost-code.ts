import { belongsTo } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';

export class JobProductionPlanCostCode extends record('job-production-plan-cost-code', {
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanCostCodes' }),
  costCode: belongsTo('cost-code'),
}) {
  /** The cost codes of the plan's project that are loaded. */
  get allProjectCostCodes(): RecordOf<'project-cost-code'>[] {
    const projectId = this.jobProductionPlan?.projectId;

    return projectId
      ? this.use(Store)
          .peekAll('project-cost-code')
          .filter((code) => code.projectId === projectId)
      : [];
  }

  get projectCostCode(): RecordOf<'project-cost-code'> | undefined {
    return this.allProjectCostCodes.find((code) => code.costCodeId === this.costCodeId);
  }

  /** The project's description of the cost code, or else the cost code's own. */
  get costCodeDescription(): Maybe<string> {
    return this.projectCostCode?.costCodeDescription || this.costCode?.description;
  }
}
