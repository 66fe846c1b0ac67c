import { string } from '@core/store/fields';
import { record } from '@data/records/record';
import { TradingPartner } from './trading-partner';

export class BrokerCustomer extends record(
  'broker-customer',
  { externalAccountingBrokerCustomerId: string },
  { extends: TradingPartner },
) {}
