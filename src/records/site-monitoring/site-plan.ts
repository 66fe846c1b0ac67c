import { cached } from '@core/reactive/cached';
import { belongsTo, hasMany, meta } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { lightCopy } from '@data/records/record';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { sortedJobProductionPlanMaterialTypes } from '../plans/materials/sorted-job-production-plan-material-types';
import { totalSegmentPlannedMinutes } from '../plans/segments/segment-minutes';
import { isCalledOff } from '../plans/status/is-called-off';
import type { SiteMaterialType } from './site-references';
import type { SitePlannedShift, SiteTenderShift } from './site-shifts';

/**
 * A plan with its materials and shifts, for the monitor of a site and for the incident form. Include the relationships that you
 * read.
 */
export class SitePlan extends lightCopy(
  'material-site-monitoring',
  'job-production-plan',
  ['jobName', 'jobNumber', 'startAt', 'calculatedMaterialSiteStartAt', 'status', 'timeZoneId', 'isOnHold'],
  {
    customer: belongsTo('customer'),
    broker: belongsTo('broker', { readOnly: true }),
    jobSite: belongsTo('job-site'),
    startSite: belongsTo(['job-site', 'material-site'], { sync: true }),
    jobProductionPlanSegments: hasMany('job-production-plan-segment', { sync: true }),
    jobProductionPlanMaterialSites: hasMany('job-production-plan-material-site', { sync: true }),
    jobProductionPlanMaterialTypes: hasMany('job-production-plan-material-type', { sync: true }),
    jobScheduleShifts: hasMany('job-schedule-shift', { sync: true, readOnly: true }),
    tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', { sync: true, readOnly: true }),
    jobProductionPlanCostCodes: hasMany('job-production-plan-cost-code', { sync: true }),
    projectManager: belongsTo('user'),
    planner: belongsTo('user'),
    meta: meta<{ checksum_difference: number }>(),
  },
) {
  @cached get brokerTenderJobScheduleShifts(): SiteTenderShift[] {
    return sortBy(
      this.tenderJobScheduleShifts.filter(({ tender }) =>
        tender?.isA('material-site-monitoring.broker-tender'),
      ),
      (shift) => shift.startAt?.getTime(),
    );
  }

  @cached get acceptedBrokerTenderJobScheduleShifts(): SiteTenderShift[] {
    return this.brokerTenderJobScheduleShifts.filter((shift) => shift.isAccepted);
  }

  get firstSegment(): SitePlanSegment | undefined {
    return this.jobProductionPlanSegments[0];
  }

  get initialMaterialType(): Maybe<SiteMaterialType> {
    return this.firstSegment?.materialType ?? this.onlyMaterial?.materialType;
  }

  get initialMaterialSite(): Maybe<RecordOf<'material-site-monitoring.material-site'>> {
    return this.firstSegment?.materialSite ?? this.onlyMaterial?.materialSite;
  }

  get isCancelled(): boolean {
    return this.status === 'cancelled';
  }

  /** Also true for a scrapped plan. */
  get isPlanCancelledOrAbandoned(): boolean {
    return isCalledOff(this);
  }

  get sortedJobProductionPlanMaterialTypes(): SitePlanMaterial[] {
    return sortedJobProductionPlanMaterialTypes(
      this.jobProductionPlanSegments,
      this.jobProductionPlanMaterialTypes,
    );
  }

  get firstShiftStartAt(): Maybe<Date> {
    return this.brokerTenderJobScheduleShifts[0]?.startAt ?? this.startAt;
  }

  get timeZoneIdViaShifts(): Maybe<string> {
    return this.brokerTenderJobScheduleShifts[0]?.timeZoneId;
  }

  get totalSegmentPlannedMinutes(): number {
    return totalSegmentPlannedMinutes(this.jobProductionPlanSegments);
  }

  get validJobScheduleShifts(): SitePlannedShift[] {
    return this.jobScheduleShifts.filter((shift) => shift.isNotCancelled);
  }

  get unDispatchedJobScheduleShifts(): SitePlannedShift[] {
    const offered = new Set(this.tenderJobScheduleShifts.map((shift) => shift.jobScheduleShiftId));

    return this.validJobScheduleShifts.filter(({ id }) => !offered.has(id));
  }

  get matchTransactionToSegmentByType(): boolean {
    return this.jobProductionPlanSegments.length > 1 && this.jobProductionPlanMaterialTypes.length > 1;
  }

  private get onlyMaterial(): SitePlanMaterial | undefined {
    const materials = this.jobProductionPlanMaterialTypes;

    return materials.length === 1 ? materials[0] : undefined;
  }
}

export class SitePlanSegment extends lightCopy(
  'material-site-monitoring',
  'job-production-plan-segment',
  ['plannedMinutes', 'sequenceIndex', 'quantity', 'startSiteKind'],
  {
    materialType: belongsTo('material-type', { sync: true }),
    materialSite: belongsTo('material-site', { sync: true }),
    costCode: belongsTo('cost-code', { sync: true }),
  },
) {}

export class SitePlanMaterial extends lightCopy(
  'material-site-monitoring',
  'job-production-plan-material-type',
  ['quantity', 'isQuantityUnknown', 'displayName'],
  {
    materialType: belongsTo('material-type', { sync: true }),
    materialSite: belongsTo('material-site', { sync: true }),
    unitOfMeasure: belongsTo('unit-of-measure', { sync: true }),
    jobProductionPlanMaterialTypeQualityControlRequirements: hasMany(
      'job-production-plan-material-type-quality-control-requirement',
    ),
  },
) {
  get hasQualityControlRequirements(): boolean {
    return this.jobProductionPlanMaterialTypeQualityControlRequirements.length > 0;
  }
}

export class SiteQualityControlRequirement extends lightCopy(
  'material-site-monitoring',
  'job-production-plan-material-type-quality-control-requirement',
  ['note'],
  { qualityControlClassification: belongsTo('quality-control-classification', { sync: true }) },
) {}

export class SitePlanMaterialSite extends lightCopy(
  'material-site-monitoring',
  'job-production-plan-material-site',
  [],
  {
    materialSite: belongsTo('material-site', { sync: true }),
  },
) {}

export class SitePlanCostCode extends lightCopy(
  'material-site-monitoring',
  'job-production-plan-cost-code',
  [],
  {
    costCode: belongsTo('cost-code', { sync: true }),
  },
) {}
