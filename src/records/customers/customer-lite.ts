import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

export class CustomerLite extends record(
  'customer-lite',
  {
    companyName: string,
    isActive: boolean,
    broker: belongsTo('broker'),
  },
  { resource: 'customer' },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ broker: validates.presence() }));
  }
}
