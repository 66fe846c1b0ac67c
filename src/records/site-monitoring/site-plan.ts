import { cached } from '@core/reactive/cached';
import { belongsTo, hasMany, meta } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { sortBy } from '@lib/lists/sort-by';
import type { SiteTenderShift } from './site-shifts';

/**
 * A plan with its materials and shifts, for the monitor of a site and for the incident form. Include the relationships that you
 * read.
 */
export class SitePlan extends lightCopy(
  'material-site-monitoring',
  'job-production-plan',
  ['jobName', 'jobNumber', 'startAt', 'status', 'timeZoneId', 'isOnHold'],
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
  ['quantity', 'displayName'],
  {
    materialType: belongsTo('material-type', { sync: true }),
    materialSite: belongsTo('material-site', { sync: true }),
    unitOfMeasure: belongsTo('unit-of-measure', { sync: true }),
    jobProductionPlanMaterialTypeQualityControlRequirements: hasMany(
      'job-production-plan-material-type-quality-control-requirement',
    ),
  },
) {}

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
