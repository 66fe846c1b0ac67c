import { lazy } from '@core/reactive/lazy';
import { list, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { isEmailAddress, isPhoneNumber } from '../users/contact-methods';

/** Saving it asks the server to send a one-time code. */
export class LoginCodeRequest extends record(
  'login-code-request',
  {
    /** Despite its name, the e-mail address or phone number itself. */
    contactMethod: string,
    deviceId: string,
    /** "sent", or "not_sent" when nobody has that contact. */
    result: string({ readOnly: true }),
    contactMethodsNotFound: list<string>({ clientOnly: true }),
  },
  { isInquiry: true },
) {
  get isContactNotFound(): boolean {
    return this.contactMethodsNotFound.includes(this.contactMethod ?? '');
  }

  get isPhoneNumber(): boolean {
    return isPhoneNumber(this.contactMethod);
  }

  get isEmailAddress(): boolean {
    return isEmailAddress(this.contactMethod);
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      contactMethod: [
        validates.presence(),
        validates.inline(
          () => this.isPhoneNumber || this.isEmailAddress || 'Must be a phone number or email address',
        ),
        validates.inline(() => !this.isContactNotFound || 'Must be related to an existing user'),
      ],
    }));
  }
}
