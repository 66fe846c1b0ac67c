import { string } from '@core/store/fields';
import { view } from '@data/records/record';

export class TruckerOption extends view('trucker-options-service', 'trucker', [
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

export class TruckerOptionBroker extends view('trucker-options-service', 'broker', ['companyName']) {}

export class TruckerOptionBrokerVendor extends view('trucker-options-service', 'broker-vendor', [], {
  externalAccountingBrokerVendorId: string,
}) {}

export class TruckerOptionUser extends view('trucker-options-service', 'user', ['name', 'emailAddress']) {}
