import { hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

const FOLDER = 'user-credential.grid';

export class GridOrganization extends lightCopy(FOLDER, 'organization', [], {}, { abstract: true }) {}

export class GridCustomer extends lightCopy(
  FOLDER,
  'customer',
  ['companyName'],
  {},
  { extends: GridOrganization },
) {}

export class GridUser extends lightCopy(FOLDER, 'user', ['name', 'meta'], {
  userCredentials: hasMany('user-credential', { inverse: 'user' }),
}) {}

export class GridMembership extends lightCopy(FOLDER, 'customer-membership', ['user', 'organization']) {}

export class GridLaborer extends lightCopy(FOLDER, 'laborer', [
  'nickname',
  'organization',
  'isActive',
  'user',
]) {}

export class GridCredentialType extends lightCopy(
  FOLDER,
  'user-credential-classification',
  ['name', 'organization'],
  {
    userCredentials: hasMany('user-credential', { inverse: 'userCredentialClassification' }),
  },
) {}

export class GridCredential extends lightCopy(FOLDER, 'user-credential', [
  'issuedOn',
  'expiresOn',
  'user',
  'userCredentialClassification',
]) {}
