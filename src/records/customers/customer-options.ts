import { belongsTo, hasMany, string } from '@core/store/fields';
import { view } from '@data/records/record';

export class CustomerOption extends view(
  'customer-options-service',
  'customer',
  [
    'companyName',
    'qualifiedName',
    'isActive',
    'canManageCrewRequirements',
    'phoneNumberFormatted',
    'companyAddressFormatted',
    'companyAddressLatitude',
    'companyAddressLongitude',
    'defaultFinancialContact',
  ],
  {
    broker: belongsTo('broker', { inverse: 'customers', sync: true }),
    brokerCustomerVendor: belongsTo('broker-customer', { sync: true }),
  },
) {}

export class CustomerOptionBroker extends view('customer-options-service', 'broker', ['companyName'], {
  customers: hasMany('customer', { inverse: 'broker', sync: true }),
}) {}

export class CustomerOptionBrokerCustomer extends view('customer-options-service', 'broker-customer', [], {
  externalAccountingBrokerCustomerId: string,
}) {}

export class CustomerOptionUser extends view('customer-options-service', 'user', ['emailAddress']) {}
