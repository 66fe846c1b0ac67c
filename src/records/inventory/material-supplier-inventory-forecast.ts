import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { isPresent, type Maybe } from '@lib/values/presence';

const FORECAST = 'material-supplier-inventory-forecast';

/** The light copy of a plan's material. It tells how much the plan takes from a supplier's stock, and when. */
export class ForecastPlanMaterial extends lightCopy(
  FORECAST,
  'job-production-plan-material-type',
  ['quantity'],
  {
    jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
    materialType: belongsTo('material-type', { sync: true }),
    materialSite: belongsTo('material-site', { sync: true }),
  },
) {
  get startOn(): Maybe<string> {
    return this.jobProductionPlan?.startOn;
  }
}

export class ForecastPlan extends lightCopy(FORECAST, 'job-production-plan', ['startOn', 'jobName'], {
  customer: belongsTo('customer', { sync: true }),
}) {}

export class ForecastMaterialType extends lightCopy(
  FORECAST,
  'material-type',
  ['fullyQualifiedName', 'baseQualifiedName', 'displayName'],
  {
    materialMixDesigns: hasMany('material-mix-design', { sync: true }),
    materialSupplier: belongsTo('material-supplier', { sync: true }),
  },
) {
  get hasSupplier(): boolean {
    return isPresent(this.materialSupplierId);
  }
}

export class ForecastMixDesign extends lightCopy(FORECAST, 'material-mix-design', ['mix']) {}

export class ForecastSite extends lightCopy(FORECAST, 'material-site', ['name']) {}

export class ForecastCustomer extends lightCopy(FORECAST, 'customer', ['companyName']) {}

export class ForecastSupplier extends lightCopy(FORECAST, 'material-supplier') {}
