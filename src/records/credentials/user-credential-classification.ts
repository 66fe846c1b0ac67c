import { belongsTo, boolean, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A kind of licence, course or certificate that an organization's people may hold. */
export class UserCredentialClassification extends record('user-credential-classification', {
  name: string,
  description: string,
  issuerName: string,
  canDelete: boolean({ readOnly: true }),
  organization: belongsTo('organization', { polymorphic: true, inverse: 'userCredentialClassifications' }),
  userCredentials: hasMany('user-credential', { inverse: 'userCredentialClassification' }),
}) {}
