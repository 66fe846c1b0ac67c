import { belongsTo, boolean } from '@core/store/fields';
import { record } from '@data/records/record';
import { Membership } from './membership';
import { organizationLink } from './organization-link';

export class BrokerMembership extends record(
  'broker-membership',
  {
    isRateEditor: boolean({ default: false }),
    enableRecapNotifications: boolean({ default: false }),
    user: belongsTo('user', { inverse: 'brokerMemberships' }),
  },
  { extends: Membership },
) {
  get organizationLink() {
    return organizationLink('broker', this);
  }
}
