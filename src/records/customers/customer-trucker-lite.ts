import { belongsTo } from '@core/store/fields';
import { view } from '@data/records/record';

export const INCLUDES = ['customer', 'trucker'];

export class LiteCustomerTrucker extends view('customer-trucker-lite', 'customer-trucker', [], {
  customer: belongsTo('customer', { sync: true }),
  trucker: belongsTo('trucker', { sync: true }),
}) {}

export class LiteCustomerTruckerCustomer extends view('customer-trucker-lite', 'customer') {}

export class LiteCustomerTruckerTrucker extends view('customer-trucker-lite', 'trucker', [
  'companyName',
  'isManaged',
]) {}
