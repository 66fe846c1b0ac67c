import { hasMany } from '@core/store/fields';
import { record } from '@data/records/record';

/** What carries quantities of billable units: a time card. */
export class Quantifies extends record(
  'quantifies',
  {
    serviceTypeUnitOfMeasureQuantities: hasMany('service-type-unit-of-measure-quantity'),
  },
  { abstract: true },
) {}
