import { lazy } from '@core/reactive/lazy';
import { string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

/** Saving one creates the trucker. The response has the trucker's id. */
export class TruckerApplicationApproval extends record('trucker-application-approval', {
  truckerApplicationId: string,
  truckerId: string({ readOnly: true }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ truckerApplicationId: validates.presence() }));
  }
}
