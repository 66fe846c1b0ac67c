import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { Membership } from './membership';

export class DeveloperMembership extends record(
  'developer-membership',
  {
    user: belongsTo('user', { inverse: 'developerMemberships' }),
  },
  { extends: Membership },
) {}
