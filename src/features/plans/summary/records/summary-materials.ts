import type { RecordOf } from '@core/store/record-types';
import { lightCopies, lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

export class SummaryPlanMaterial extends lightCopy(
  'job-production-plan.show.summary',
  'job-production-plan-material-type',
  [
    'quantity',
    'isQuantityUnknown',
    'displayName',
    'jobProductionPlan',
    'materialType',
    'materialSite',
    'unitOfMeasure',
    'jobProductionPlanMaterialTypeQualityControlRequirements',
  ],
) {
  /** Whether drivers write this material's tickets. */
  get isUserTicketMaker(): boolean {
    const site = this.jobProductionPlan?.jobProductionPlanMaterialSites.find(
      ({ materialSiteId }) => materialSiteId === this.materialSiteId,
    );

    return (
      !!site &&
      (site.defaultTicketMaker === 'user' ||
        site.userTicketMakerMaterialTypeIds.includes(this.materialTypeId ?? ''))
    );
  }
}

export class SummaryPlanMaterialSite extends lightCopy(
  'job-production-plan.show.summary',
  'job-production-plan-material-site',
  ['defaultTicketMaker', 'userTicketMakerMaterialTypeIds', 'jobProductionPlan', 'materialSite'],
) {
  getRelatedJobProductionPlanMaterialTypes():
    | RecordOf<'job-production-plan.show.summary.job-production-plan-material-type'>[]
    | null {
    return (
      this.jobProductionPlan?.jobProductionPlanMaterialTypes.filter(
        ({ materialSiteId }) => !!materialSiteId && materialSiteId === this.materialSiteId,
      ) ?? null
    );
  }
}

export class SummaryQualityControlRequirement extends lightCopy(
  'job-production-plan.show.summary',
  'job-production-plan-material-type-quality-control-requirement',
  ['note', 'jobProductionPlanMaterialType', 'qualityControlClassification'],
) {
  get qualityControlClassificationName(): Maybe<string> {
    return this.qualityControlClassification?.name;
  }
}

export class SummarySegment extends lightCopy(
  'job-production-plan.show.summary',
  'job-production-plan-segment',
  [
    'description',
    'quantity',
    'quantityPerHour',
    'nonProductionMinutes',
    'sequenceIndex',
    'jobProductionPlan',
    'materialType',
    'productionMeasurement',
  ],
) {
  get isProductive(): boolean {
    return !!this.quantity || !!this.materialTypeId;
  }
}

export class SummaryMaterialType extends lightCopy('job-production-plan.show.summary', 'material-type', [
  'displayName',
  'baseQualifiedName',
  'externalMaterialTypeId',
  'lbsPerCubicFoot',
  'isArchived',
  'materialSupplier',
]) {}

export const PlainCopies = lightCopies('job-production-plan.show.summary', {
  'quality-control-classification': ['name'],
  'production-measurement': ['depthInches', 'densityLbsPerCubicFoot', 'jobProductionPlanSegment'],
  'material-supplier': ['name'],
  'job-production-plan-display-unit-of-measure': ['importance', 'jobProductionPlan', 'unitOfMeasure'],
  'unit-of-measure': ['name', 'abbreviation', 'metric'],
  'material-transaction': ['status', 'transactionAt'],
});
