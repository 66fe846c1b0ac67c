import { belongsTo, boolean, dateTime, day, list, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

interface ChangeSetResult {
  readonly job_production_plan_id: number | string;
  readonly is_valid: boolean;
  /** The changes in words. Some results have none. */
  readonly changes?: readonly string[];
  readonly errors?: readonly string[];
}

/**
 * Save one to change all plans in a scope. Then reload it until `processedAt` is set. If `shouldPersist` is false, this is a dry
 * run.
 */
export class JobProductionPlanChangeSet extends record('job-production-plan-change-set', {
  customer: belongsTo('customer'),
  scopeProjectIds: list<string>(),
  scopeStatuses: list<string>(),
  scopeStartOnMin: day,
  scopeStartOnMax: day,
  scopePlannerIds: list<string>(),
  scopeUltimateMaterialTypes: list<string>(),
  scopeMaterialSiteIds: list<string>(),
  scopeMaterialTypeIds: list<string>(),

  changeJobNumberNew: string,
  changeOldJppMaterialTypeQualityControlClassification: belongsTo('quality-control-classification'),
  changeNewJppMaterialTypeQualityControlClassification: belongsTo('quality-control-classification'),
  changeOldMaterialSite: belongsTo('material-site'),
  changeNewMaterialSite: belongsTo('material-site'),
  changeNewPlannerNullify: boolean,
  changeNewPlanner: belongsTo('user'),
  changeNewStatus: string,
  changeOldMaterialType: belongsTo('material-type'),
  changeNewMaterialType: belongsTo('material-type'),
  changeOldCostCode: belongsTo('cost-code'),
  changeNewCostCode: belongsTo('cost-code'),
  changeOldInspector: belongsTo('user'),
  changeNewInspector: belongsTo('user'),
  changeNewIsScheduleLocked: boolean,
  changeNewDaysOffset: number,
  changeNewOffsetSkipSaturdays: boolean,
  changeNewOffsetSkipSundays: boolean,

  shouldPersist: boolean,
  processedAt: dateTime({ readOnly: true }),
  results: list<ChangeSetResult>({ readOnly: true }),
}) {
  get isEveryResultValid(): boolean {
    return this.results.length > 0 && this.results.every((result) => result.is_valid);
  }

  get didPersist(): boolean {
    return !!this.shouldPersist && this.isEveryResultValid;
  }
}
