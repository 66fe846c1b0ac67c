import { belongsTo, boolean } from '@core/store/fields';
import { record } from '@data/records/record';
import { Membership } from './membership';
import { organizationLink } from './organization-link';

export class CustomerMembership extends record(
  'customer-membership',
  {
    isUnapprovedTimeCardSubscriber: boolean({ default: false }),
    enableRecapNotifications: boolean({ default: false }),
    user: belongsTo('user', { inverse: 'customerMemberships' }),
  },
  { extends: Membership },
) {
  get organizationLink() {
    return organizationLink('customer', this);
  }
}
