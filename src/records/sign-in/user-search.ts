import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { type ContactMethod, contactMethodRules } from '../users/contact-methods';

/** Saving it finds the user who has an e-mail address or a mobile number. No match is no error. */
export class UserSearch extends record(
  'user-search',
  {
    contactMethod: string<ContactMethod>(),
    contactValue: string,
    onlyAdminOrMember: boolean({ default: false }),
    matchingUser: belongsTo('user', { readOnly: true }),
  },
  { isInquiry: true },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      contactMethod: contactMethodRules(),
      contactValue: validates.presence(),
    }));
  }
}
