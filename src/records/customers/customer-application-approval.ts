import { lazy } from '@core/reactive/lazy';
import { string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

/** Saving one creates the customer. The response has the customer's id. */
export class CustomerApplicationApproval extends record('customer-application-approval', {
  customerApplicationId: string,
  customerId: string({ readOnly: true }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ customerApplicationId: validates.presence() }));
  }
}
