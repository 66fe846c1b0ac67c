import { belongsTo, dateTime, hasMany } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

const FOLDER = 'qc-report';

export class QcReportPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['jobName', 'jobNumber', 'startTime', 'startOn', 'jobSiteStartAt', 'status', 'isOnHold', 'timeZoneId'],
  {
    endAt: dateTime({ readOnly: true }),
    planner: belongsTo('user', { sync: true }),
    projectManager: belongsTo('user', { sync: true }),
    customer: belongsTo('customer', { sync: true }),
    jobSite: belongsTo('job-site', { sync: true }),
    jobProductionPlanMaterialTypes: hasMany('job-production-plan-material-type', {
      sync: true,
      inverse: 'jobProductionPlan',
    }),
  },
  { is: ['commentable'] },
) {
  get hasQCRequirements(): boolean {
    return this.jobProductionPlanMaterialTypes.some((material) => material.hasQCRequirements);
  }
}

export class QcReportMaterial extends lightCopy(
  FOLDER,
  'job-production-plan-material-type',
  ['quantity', 'displayName'],
  {
    jobProductionPlan: belongsTo('job-production-plan', {
      sync: true,
      inverse: 'jobProductionPlanMaterialTypes',
    }),
    materialType: belongsTo('material-type', { sync: true }),
    materialSite: belongsTo('material-site', { sync: true }),
    jobProductionPlanMaterialTypeQualityControlRequirements: hasMany(
      'job-production-plan-material-type-quality-control-requirement',
      { sync: true, inverse: 'jobProductionPlanMaterialType' },
    ),
  },
) {
  get hasQCRequirements(): boolean {
    return this.jobProductionPlanMaterialTypeQualityControlRequirements.length > 0;
  }
}

export class QcReportRequirement extends lightCopy(
  FOLDER,
  'job-production-plan-material-type-quality-control-requirement',
  ['note'],
  {
    jobProductionPlanMaterialType: belongsTo('job-production-plan-material-type', {
      sync: true,
      inverse: 'jobProductionPlanMaterialTypeQualityControlRequirements',
    }),
    qualityControlClassification: belongsTo('quality-control-classification', { sync: true }),
  },
) {
  get materialSiteId(): Maybe<string> {
    return this.jobProductionPlanMaterialType?.materialSiteId;
  }
}

export class QcReportMaterialType extends lightCopy(FOLDER, 'material-type', ['displayName'], {
  materialSupplier: belongsTo('material-supplier', { sync: true }),
}) {}

export class QcReportSupplier extends lightCopy(FOLDER, 'material-supplier') {}

export const PlainCopies = lightCopies(FOLDER, {
  'quality-control-classification': ['name'],
  'job-site': ['name', 'addressFormatted', 'addressLatitude', 'addressLongitude'],
  'material-site': ['name', 'addressFormatted', 'addressLatitude', 'addressLongitude'],
  customer: ['companyName'],
  user: ['name'],
});
