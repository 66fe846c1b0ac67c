import { meta } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { lightCopies, lightCopy } from '@data/records/record';
import {
  convertQuantityToMetric,
  DEFAULT_LBS_PER_CUBIC_FOOT,
  type QuantityConversion,
} from '@lib/units/quantity';
import type { Maybe } from '@lib/values/presence';
import { workedMinutes } from '../time-sheets/worked-minutes';

const FOLDER = 'crew-assignment-only';

type ShiftMeta = Required<
  Pick<RecordOf<'job-schedule-shift'>['meta'], 'lineup_statuses' | 'time_card_status'>
>;

export class CrewShift extends lightCopy(FOLDER, 'job-schedule-shift', ['cancelledAt', 'startSiteType'], {
  meta: meta<ShiftMeta>(),
}) {
  get isNotCancelled(): boolean {
    return !this.cancelledAt;
  }

  get timeCardStatus(): Maybe<ShiftMeta['time_card_status']> {
    return this.meta.time_card_status;
  }

  get timeCardStatusStatus(): Maybe<string> {
    return this.timeCardStatus?.status;
  }

  get isAccepted(): boolean {
    return !!this.meta.lineup_statuses?.is_accepted;
  }

  get isOffered(): boolean {
    return !!this.meta.lineup_statuses?.is_offered;
  }

  get isOrdered(): boolean {
    return !!this.meta.lineup_statuses?.is_ordered;
  }

  get isRejected(): boolean {
    return !!this.meta.lineup_statuses?.is_rejected;
  }

  get isCustomerTenderJobScheduleShiftCancelled(): boolean {
    return !!this.meta.lineup_statuses?.is_customer_tender_job_schedule_shift_cancelled;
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

export const PlainCopies = lightCopies(FOLDER, {
  'quality-control-classification': ['name'],
  'job-production-plan-segment': ['sequenceIndex', 'materialType', 'productionMeasurement'],
  'production-measurement': ['depthInches', 'densityLbsPerCubicFoot', 'jobProductionPlanSegment'],
  'job-production-plan-display-unit-of-measure': ['importance', 'jobProductionPlan', 'unitOfMeasure'],
  'job-site': ['addressFormatted'],
});
