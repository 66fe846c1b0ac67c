import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { type Maybe, isBlank } from '@lib/values/presence';
import type { ContactMethod } from './contact-methods';

/**
 * Returns the user with an e-mail address or a mobile number, or else null. If the server refuses the search, the user reads why.
 */
export function* findUser(
  app: App,
  contactMethod: ContactMethod,
  contactValue: Maybe<string>,
): Flow<RecordOf<'user'> | null> {
  if (isBlank(contactValue)) return null;

  const search = app.use(Store).create('user-search', { contactMethod, contactValue });
  const isSaved = yield* trySave(search);

  return isSaved ? yield* search.load('matchingUser') : null;
}
