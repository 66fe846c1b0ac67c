import { lazy } from '@core/reactive/lazy';
import { string } from '@core/store/fields';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { brokerCustomerIdIsFree } from './accounting-id-rules';
import { TradingPartner } from './trading-partner';

export class BrokerCustomer extends record(
  'broker-customer',
  { externalAccountingBrokerCustomerId: string },
  { extends: TradingPartner },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      externalAccountingBrokerCustomerId: brokerCustomerIdIsFree(
        this,
        this.externalAccountingBrokerCustomerId,
      ),
    }));
  }
}
