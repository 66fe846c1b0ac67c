import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { TradingPartner } from './trading-partner';

export class BrokerVendor extends record(
  'broker-vendor',
  { externalAccountingBrokerVendorId: string },
  { extends: TradingPartner },
) {}
