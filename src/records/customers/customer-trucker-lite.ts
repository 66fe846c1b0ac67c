import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export const INCLUDES = ['customer', 'trucker'];

export class LiteCustomerTrucker extends lightCopy('customer-trucker-lite', 'customer-trucker', [], {
  customer: belongsTo('customer', { sync: true }),
  trucker: belongsTo('trucker', { sync: true }),
}) {}

export class LiteCustomerTruckerCustomer extends lightCopy('customer-trucker-lite', 'customer') {}

export class LiteCustomerTruckerTrucker extends lightCopy('customer-trucker-lite', 'trucker', [
  'companyName',
  'isManaged',
]) {}
