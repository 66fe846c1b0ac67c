import { hasMany } from '@core/store/fields';
import { record } from '@data/records/record';

/** A record with quantities of billable units, such as a time card. */
export class Quantifies extends record(
  'quantifies',
  {
    serviceTypeUnitOfMeasureQuantities: hasMany('service-type-unit-of-measure-quantity'),
  },
  { abstract: true },
) {}
