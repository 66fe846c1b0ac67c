import { hasMany } from '@core/store/fields';
import { view } from '@data/records/record';

const FOLDER = 'user-credential.grid';

export class GridOrganization extends view(FOLDER, 'organization', [], {}, { abstract: true }) {}

export class GridCustomer extends view(
  FOLDER,
  'customer',
  ['companyName'],
  {},
  { extends: GridOrganization },
) {}

export class GridUser extends view(FOLDER, 'user', ['name']) {}

export class GridMembership extends view(FOLDER, 'customer-membership', ['user', 'organization']) {}

export class GridCredentialType extends view(
  FOLDER,
  'user-credential-classification',
  ['name', 'organization'],
  {
    userCredentials: hasMany('user-credential', { inverse: 'userCredentialClassification' }),
  },
) {}

export class GridCredential extends view(FOLDER, 'user-credential', [
  'issuedOn',
  'expiresOn',
  'user',
  'userCredentialClassification',
]) {}
