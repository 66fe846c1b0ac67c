import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

export class TruckerLite extends record(
  'trucker-lite',
  {
    companyName: string,
    colorHex: string,
    isActive: boolean,
    broker: belongsTo('broker'),
  },
  { resource: 'trucker' },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ broker: validates.presence() }));
  }
}
