import { lazy } from '@core/reactive/lazy';
import { belongsTo, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

export class TruckerInsurance extends record(
  'trucker-insurance',
  {
    companyName: string,
    contactName: string,
    phoneNumber: string,
    phoneNumberFormatted: string({ readOnly: true }),
    trucker: belongsTo('trucker', { inverse: 'truckerInsurance' }),
  },
  { oneFor: 'trucker' },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      trucker: validates.presence(),
      companyName: validates.presence(),
      contactName: validates.presence(),
      phoneNumber: [validates.presence(), validates.format({ type: 'phone' })],
    }));
  }
}
