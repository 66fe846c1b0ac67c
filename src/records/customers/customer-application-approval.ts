import { lazy } from '@core/reactive/lazy';
import { string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

/** Saving it makes the customer, whose id the server returns. */
export class CustomerApplicationApproval extends record('customer-application-approval', {
  customerApplicationId: string,
  customerId: string({ readOnly: true }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ customerApplicationId: validates.presence() }));
  }
}
