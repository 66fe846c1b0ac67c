import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { Membership } from './membership';

export class MaterialSupplierMembership extends record(
  'material-supplier-membership',
  {
    user: belongsTo('user', { inverse: 'materialSupplierMemberships' }),
  },
  { extends: Membership },
) {}
