import { belongsTo, day } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

export class UserCredential extends record('user-credential', {
  issuedOn: day,
  expiresOn: day,
  user: belongsTo('user', { inverse: 'userCredentials' }),
  userCredentialClassification: belongsTo('user-credential-classification', { inverse: 'userCredentials' }),
}) {
  get userCredentialClassificationName(): Maybe<string> {
    return this.userCredentialClassification?.name;
  }
}
