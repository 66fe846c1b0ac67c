import { string } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class TruckerOption extends lightCopy('trucker-options-service', 'trucker', [
  'companyName',
  'colorHex',
  'isActive',
  'isManaged',
  'phoneNumberFormatted',
  'companyAddressFormatted',
  'companyAddressLatitude',
  'companyAddressLongitude',
  'broker',
  'brokerTruckerVendor',
  'defaultFinancialContact',
]) {}

export class TruckerOptionBroker extends lightCopy('trucker-options-service', 'broker', ['companyName']) {}

export class TruckerOptionBrokerVendor extends lightCopy('trucker-options-service', 'broker-vendor', [], {
  externalAccountingBrokerVendorId: string,
}) {}

export class TruckerOptionUser extends lightCopy('trucker-options-service', 'user', [
  'name',
  'emailAddress',
]) {}
