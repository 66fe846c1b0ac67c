import { lazy } from '@core/reactive/lazy';
import { string } from '@core/store/fields';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { brokerVendorIdIsFree } from './accounting-id-rules';
import { TradingPartner } from './trading-partner';

export class BrokerVendor extends record(
  'broker-vendor',
  { externalAccountingBrokerVendorId: string },
  { extends: TradingPartner },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      externalAccountingBrokerVendorId:
        this.partnerModelName === 'trucker' && brokerVendorIdIsFree(this, 'trucker'),
    }));
  }
}
