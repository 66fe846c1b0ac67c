import { lightCopies, lightCopy } from '@data/records/record';
import {
  convertQuantityToMetric,
  DEFAULT_LBS_PER_CUBIC_FOOT,
  type QuantityConversion,
} from '@lib/units/quantity';
import type { Maybe } from '@lib/values/presence';
import { workedMinutes } from '../time-sheets/worked-minutes';

const FOLDER = 'crew-assignment-only';

export class CrewShift extends lightCopy(
  FOLDER,
  'job-schedule-shift',
  ['cancelledAt', 'startSiteType'],
  {},
  { is: ['has-shift-progress'] },
) {
  get isNotCancelled(): boolean {
    return !this.cancelledAt;
  }
}

export class CrewTimeSheet extends lightCopy(FOLDER, 'time-sheet', [
  'status',
  'startAt',
  'endAt',
  'breakMinutes',
]) {
  get durationMinutes(): number {
    return workedMinutes(this);
  }
}

export class CrewPlanMaterial extends lightCopy(FOLDER, 'job-production-plan-material-type', [
  'quantity',
  'displayName',
  'materialSite',
  'materialType',
  'jobProductionPlanMaterialTypeQualityControlRequirements',
]) {
  get hasQualityControlRequirements(): boolean {
    return this.jobProductionPlanMaterialTypeQualityControlRequirements.length > 0;
  }

  /** The direction as the plant sees it. A material that is loaded at the job site is "inbound". */
  get direction(): 'inbound' | 'outbound' | 'unknown' {
    const start = this.materialType?.startSiteType;
    if (start === 'JobSite') return 'inbound';

    return start === 'MaterialSite' ? 'outbound' : 'unknown';
  }
}

export class CrewQualityControlRequirement extends lightCopy(
  FOLDER,
  'job-production-plan-material-type-quality-control-requirement',
  ['jobProductionPlanMaterialType', 'qualityControlClassification'],
) {
  get qualityControlClassificationName(): Maybe<string> {
    return this.qualityControlClassification?.name;
  }
}

export class CrewMaterialType extends lightCopy(FOLDER, 'material-type', [
  'displayName',
  'startSiteType',
  'lbsPerCubicFoot',
]) {
  get defaultLbsPerCubicFoot(): number {
    return this.lbsPerCubicFoot || DEFAULT_LBS_PER_CUBIC_FOOT;
  }
}

export class CrewUnitOfMeasure extends lightCopy(FOLDER, 'unit-of-measure', [
  'name',
  'abbreviation',
  'metric',
]) {
  convertQuantityToMetric(conversion: QuantityConversion): number | undefined {
    return convertQuantityToMetric(this, conversion);
  }
}

export class CrewSegment extends lightCopy(FOLDER, 'job-production-plan-segment', [
  'sequenceIndex',
  'materialType',
  'productionMeasurement',
]) {
  get isValidForAreaMeasurements(): boolean {
    return Boolean(this.productionMeasurement);
  }
}

export const PlainCopies = lightCopies(FOLDER, {
  'quality-control-classification': ['name'],
  'production-measurement': ['depthInches', 'densityLbsPerCubicFoot', 'jobProductionPlanSegment'],
  'job-production-plan-display-unit-of-measure': ['importance', 'jobProductionPlan', 'unitOfMeasure'],
  'job-site': ['addressFormatted'],
});
