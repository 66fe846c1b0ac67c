import { lazy } from '@core/reactive/lazy';
import { string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

/** Saving one returns an access token for a one-time code. */
export class LoginCodeRedemption extends record(
  'login-code-redemption',
  {
    code: string,
    deviceId: string,
    authToken: string({ readOnly: true }),
  },
  { isInquiry: true },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      code: [
        validates.presence(),
        validates.format({ regex: /^\d{4,6}$/, message: 'Code must be 4-6 digits' }),
      ],
    }));
  }
}
