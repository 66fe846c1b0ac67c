import { lazy } from '@core/reactive/lazy';
import { belongsTo } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

/** A trucker that works for a customer directly. */
export class CustomerTrucker extends record('customer-trucker', {
  customer: belongsTo('customer', { inverse: 'customerTruckers' }),
  trucker: belongsTo('trucker'),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ customer: validates.presence(), trucker: validates.presence() }));
  }
}
