import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { type ContactMethod, contactMethodRules } from '../users/contact-methods';

/** Saving one finds the user with an e-mail address or mobile number. If there is none, the save still succeeds. */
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
