import { cached } from '@core/reactive/cached';
import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { type DayPart, dayPartOf } from '@lib/dates/day-parts';
import type { Maybe } from '@lib/values/presence';
import {
  haulDirection,
  type HaulDirection,
  tonsOfMaterial,
} from '@records/plans/materials/planned-materials';

const FORECAST = 'material-demand-forecast';
const SYNC = { sync: true } as const;

export class DemandPlan extends lightCopy(
  FORECAST,
  'job-production-plan',
  ['status', 'startOn', 'startAt', 'timeZoneId', 'jobNumber', 'jobName'],
  {
    customer: belongsTo('customer', SYNC),
    jobSite: belongsTo('job-site', SYNC),
    startSite: belongsTo(['job-site', 'material-site'], SYNC),
    jobProductionPlanMaterialTypes: hasMany('job-production-plan-material-type', SYNC),
    jobProductionPlanSegments: hasMany('job-production-plan-segment', SYNC),
  },
) {
  @cached get window(): DayPart | undefined {
    return this.startAt && this.timeZoneId ? dayPartOf(this.startAt, this.timeZoneId) : undefined;
  }
}

export class DemandPlanMaterial extends lightCopy(
  FORECAST,
  'job-production-plan-material-type',
  ['quantity'],
  {
    materialType: belongsTo('material-type', SYNC),
    materialSite: belongsTo('material-site', SYNC),
    unitOfMeasure: belongsTo('unit-of-measure', SYNC),
  },
) {
  get tons(): number {
    return this.unitOfMeasure ? tonsOfMaterial(this) : 0;
  }

  get direction(): HaulDirection {
    return haulDirection(this.materialType?.startSiteType);
  }
}

export class DemandSegment extends lightCopy(
  FORECAST,
  'job-production-plan-segment',
  ['startSiteKind', 'quantity'],
  {
    materialType: belongsTo('material-type', SYNC),
    materialSite: belongsTo('material-site', SYNC),
  },
) {
  get tons(): Maybe<number> {
    return this.quantity;
  }

  get direction(): HaulDirection {
    return haulDirection(this.startSiteKind);
  }
}

export class DemandMaterialType extends lightCopy(
  FORECAST,
  'material-type',
  ['startSiteType', 'fullyQualifiedName', 'baseQualifiedName', 'displayName', 'isArchived', 'isGeneric'],
  { materialMixDesigns: hasMany('material-mix-design', SYNC) },
) {
  get hasMixDesigns(): boolean {
    return this.materialMixDesigns.length > 0;
  }
}

export class DemandCustomer extends lightCopy(FORECAST, 'customer', ['companyName'], {
  broker: belongsTo('broker', SYNC),
}) {}

export class DemandJobSite extends lightCopy(
  FORECAST,
  'job-site',
  [],
  {
    materialSite: belongsTo('material-site', SYNC),
  },
  { is: ['start-site'] },
) {}

export class DemandSite extends lightCopy(
  FORECAST,
  'material-site',
  ['name', 'addressTimeZoneId'],
  {
    materialSupplier: belongsTo('material-supplier', SYNC),
  },
  { is: ['start-site'] },
) {}

export class DemandSupplier extends lightCopy(FORECAST, 'material-supplier', ['name']) {}

export class DemandUnit extends lightCopy(FORECAST, 'unit-of-measure', ['name']) {}

export class DemandMixDesign extends lightCopy(FORECAST, 'material-mix-design') {}

export class DemandBroker extends lightCopy(FORECAST, 'broker') {}
