import { lazy } from '@core/reactive/lazy';
import { string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';
import {
  type ContactMethod,
  contactMethodRules,
  isEmailAddress,
  isPhoneNumber,
} from '../users/contact-methods';

export class PasswordLogin extends record('password-login', {
  contactMethod: string<ContactMethod>(),
  contactValue: string,
  password: string,
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      contactMethod: contactMethodRules(),
      contactValue: [
        validates.presence(),
        validates.inline(() => checkFormat(this.contactMethod, this.contactValue)),
      ],
      password: validates.presence(),
    }));
  }
}

function checkFormat(method: Maybe<string>, value: Maybe<string>): true | string {
  if (method === 'email_address')
    return isEmailAddress(value) || 'Must be formatted as a valid email address';
  if (method === 'mobile_number') return isPhoneNumber(value) || 'Must be formatted as a valid phone number';
  return 'Contact method is unknown';
}
