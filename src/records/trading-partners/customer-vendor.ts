import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { TradingPartner } from './trading-partner';

export class CustomerVendor extends record(
  'customer-vendor',
  { externalAccountingCustomerVendorId: string },
  { extends: TradingPartner },
) {}
