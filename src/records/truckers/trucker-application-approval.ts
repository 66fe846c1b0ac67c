import { lazy } from '@core/reactive/lazy';
import { string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

/** Saving it makes the trucker, whose id the server returns. */
export class TruckerApplicationApproval extends record('trucker-application-approval', {
  truckerApplicationId: string,
  truckerId: string({ readOnly: true }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ truckerApplicationId: validates.presence() }));
  }
}
