import { belongsTo, boolean, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class CustomerLite extends record(
  'customer-lite',
  {
    companyName: string,
    isActive: boolean,
    broker: belongsTo('broker'),
  },
  { resource: 'customer' },
) {}
