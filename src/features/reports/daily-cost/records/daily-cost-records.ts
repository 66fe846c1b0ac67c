import { belongsTo, hasMany, list, meta } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

const FOLDER = 'daily-cost-summary-only';

export class DailyCostShift extends lightCopy(
  FOLDER,
  'job-schedule-shift',
  ['startAt', 'timeCard', 'customer', 'jobSite', 'acceptedCustomerTenderJobScheduleShift'],
  { job: belongsTo('job', { inverse: 'jobScheduleShifts' }) },
  { is: ['has-shift-progress'] },
) {}

export class DailyCostJob extends lightCopy(FOLDER, 'job', ['jobProductionPlan'], {
  jobScheduleShifts: hasMany('job-schedule-shift', { inverse: 'job' }),
  serviceTypeUnitOfMeasures: hasMany('service-type-unit-of-measure'),
}) {}

/** The price of a billable unit in a tender. */
interface AgreedRate {
  service_type_unit_of_measure_id: number;
  price_per_unit?: Maybe<number | string>;
}

export class DailyCostTenderShift extends lightCopy(FOLDER, 'tender-job-schedule-shift', [], {
  rates: list<AgreedRate>(),
  meta: meta<{ total_accepted_tons: number; total_accepted_material_transaction_loads: number }>(),
}) {
  get materialTransactionTons(): number | undefined {
    return this.meta.total_accepted_tons;
  }

  get materialTransactionLoads(): number | undefined {
    return this.meta.total_accepted_material_transaction_loads;
  }
}

export class DailyCostCard extends lightCopy(
  FOLDER,
  'time-card',
  [
    'revenueAmount',
    'costAmount',
    'totalHours',
    'status',
    'timeCardCostCodeAllocation',
    'tenderJobScheduleShift',
  ],
  { serviceTypeUnitOfMeasureQuantities: hasMany('service-type-unit-of-measure-quantity') },
) {}

export const PlainCopies = lightCopies(FOLDER, {
  'service-type-unit-of-measure-quantity': [
    'quantityCustomer',
    'rateAmountCustomer',
    'costPlusRateAmountCustomer',
    'isCustomerCostPlus',
    'serviceTypeUnitOfMeasure',
  ],
  'time-card-cost-code-allocation': ['details'],
  'service-type-unit-of-measure': ['isQuantifiable', 'unitOfMeasure'],
  'unit-of-measure': ['name'],
  'cost-code': ['code', 'description'],
  user: ['name'],
  customer: ['companyName'],
  'job-site': ['name'],
});
