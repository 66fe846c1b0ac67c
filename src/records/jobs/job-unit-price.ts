import { lazy } from '@core/reactive/lazy';
import { belongsTo, dateTime, number, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

/** The price of one unit of a job's service: what the customer pays, and what the trucker gets. */
export class JobUnitPrice extends record('job-unit-price', {
  currencyCode: string({ default: 'USD' }),
  customerPricePerUnit: number,
  truckerPricePerUnit: number,
  createdAt: dateTime({ readOnly: true }),
  job: belongsTo('job'),
  serviceTypeUnitOfMeasure: belongsTo('service-type-unit-of-measure'),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      job: validates.presence(),
      serviceTypeUnitOfMeasure: validates.presence(),
      currencyCode: validates.presence(),
      customerPricePerUnit: validates.presence(),
      truckerPricePerUnit: validates.presence(),
    }));
  }
}
