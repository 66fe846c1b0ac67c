import { belongsTo, string } from '@core/store/fields';
import { fetchMetaAttribute } from '@data/loading/fetch-meta-attribute';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

export class JobProductionPlanMaterialTypeQualityControlRequirement extends record(
  'job-production-plan-material-type-quality-control-requirement',
  {
    note: string,
    jobProductionPlanMaterialType: belongsTo('job-production-plan-material-type', {
      inverse: 'jobProductionPlanMaterialTypeQualityControlRequirements',
    }),
    qualityControlClassification: belongsTo('quality-control-classification'),
  },
) {
  get qualityControlClassificationName(): Maybe<string> {
    return this.qualityControlClassification?.name;
  }

  get canDelete(): boolean {
    return !!fetchMetaAttribute(this, 'current_user_can_destroy');
  }
}
