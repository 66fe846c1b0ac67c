import { lazy } from '@core/reactive/lazy';
import { list, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { isEmailAddress, isPhoneNumber } from '../users/contact-methods';

/** Saving one asks the server to send a one-time code. */
export class LoginCodeRequest extends record(
  'login-code-request',
  {
    /** The e-mail address or phone number, in spite of the name. */
    contactMethod: string,
    deviceId: string,
    /** "sent", or "not_sent" if no user has this address or number. */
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
