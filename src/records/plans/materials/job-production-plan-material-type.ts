import { belongsTo, boolean, hasMany, meta, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { fetchMetaAttribute } from '@data/loading/fetch-meta-attribute';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** A material that a plan needs, with the site where it comes from or goes to. */
export class JobProductionPlanMaterialType extends record('job-production-plan-material-type', {
  quantity: number,
  isQuantityUnknown: boolean({ default: false }),
  explicitDisplayName: string,
  displayName: string({ readOnly: true }),

  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanMaterialTypes' }),
  materialType: belongsTo('material-type'),
  materialSite: belongsTo('material-site'),
  unitOfMeasure: belongsTo('unit-of-measure'),
  defaultCostCode: belongsTo('cost-code'),
  jobProductionPlanMaterialTypeQualityControlRequirements: hasMany(
    'job-production-plan-material-type-quality-control-requirement',
    { inverse: 'jobProductionPlanMaterialType' },
  ),

  meta: meta<{ can_delete: boolean }>(),
}) {
  get canDelete(): boolean {
    return this.isNew || !!fetchMetaAttribute(this, 'can_delete');
  }

  /** The plan's record for the same material site. It says who enters the tickets. */
  get relatedJobProductionPlanMaterialSite(): RecordOf<'job-production-plan-material-site'> | undefined {
    return this.jobProductionPlan?.jobProductionPlanMaterialSites.find(
      ({ materialSiteId }) => !!materialSiteId && materialSiteId === this.materialSiteId,
    );
  }

  get userTicketMakerMaterialTypeIds(): readonly string[] {
    return this.relatedJobProductionPlanMaterialSite?.userTicketMakerMaterialTypeIds ?? [];
  }

  /** Whether drivers enter the tickets for this material. */
  get isUserTicketMaker(): boolean {
    const isListed = this.userTicketMakerMaterialTypeIds.includes(this.materialTypeId ?? '');

    return isListed || !!this.relatedJobProductionPlanMaterialSite?.isUserTicketMaker;
  }

  get planRequiresSiteSpecificMaterialTypes(): Maybe<boolean> {
    return this.relatedJobProductionPlanMaterialSite?.planRequiresSiteSpecificMaterialTypes;
  }

  get planRequiresSupplierSpecificMaterialTypes(): Maybe<boolean> {
    return this.relatedJobProductionPlanMaterialSite?.planRequiresSupplierSpecificMaterialTypes;
  }
}
