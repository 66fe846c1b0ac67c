import { isOutage, ServerError } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import type { AsyncRule, Verdict } from '@core/validation/rule';
import { validates } from '@core/validation/validates';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { TYPING_PAUSE } from './uniqueness';

const CONTACTS = {
  emailAddress: { contactMethod: 'email_address', label: 'Email address' },
  mobileNumber: { contactMethod: 'mobile_number', label: 'Mobile number' },
} as const;

type Contact = keyof typeof CONTACTS;
type User = BaseModel & Record<Contact, Maybe<string>>;

/** Checks that no other user has this e-mail address or number. */
export function uniqueContact(user: User, contact: Contact): AsyncRule {
  return validates.async({ allowBlank: true, debounce: TYPING_PAUSE }, () => check(user, contact));
}

function* check(user: User, contact: Contact): Flow<Verdict> {
  const { contactMethod, label } = CONTACTS[contact];
  const search = user
    .use(Store)
    .create('user-search', { contactMethod, contactValue: user[contact], onlyAdminOrMember: true });

  try {
    yield* search.save();

    const match = yield* search.load('matchingUser');
    return !match || match.id === user.id || 'User already exists with this contact method';
  } catch (failure) {
    const isServerError = failure instanceof ServerError;
    const [error] = isServerError ? failure.errors : [];
    // After a lost connection, the value passes, because the server checks it again when it is saved.
    if (error) return isOutage(failure) || error.detail.replace('contact-value', label);

    const kind = isServerError ? 'Unknown adapter error' : 'Exception';
    user.use(ErrorReports).error(`${kind} while validating contact method for user`, failure);
    return 'Unknown error while validating contact method';
  }
}
