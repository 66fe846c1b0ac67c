import { lazy } from '@core/reactive/lazy';
import { belongsTo } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

/** Save one to replace a material site everywhere in a plan. */
export class JobProductionPlanMaterialSiteChange extends record('job-production-plan-material-site-change', {
  jobProductionPlan: belongsTo('job-production-plan'),
  oldMaterialSite: belongsTo('material-site'),
  newMaterialSite: belongsTo('material-site'),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      jobProductionPlan: validates.belongsTo(),
      oldMaterialSite: validates.belongsTo(),
      newMaterialSite: validates.belongsTo(),
    }));
  }
}
