import { belongsTo, hasMany, string } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class CustomerOption extends lightCopy(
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

export class CustomerOptionBroker extends lightCopy('customer-options-service', 'broker', ['companyName'], {
  customers: hasMany('customer', { inverse: 'broker', sync: true }),
}) {}

export class CustomerOptionBrokerCustomer extends lightCopy(
  'customer-options-service',
  'broker-customer',
  [],
  {
    externalAccountingBrokerCustomerId: string,
  },
) {}

export class CustomerOptionUser extends lightCopy('customer-options-service', 'user', ['emailAddress']) {}
