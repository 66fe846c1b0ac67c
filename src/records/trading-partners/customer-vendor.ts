import { lazy } from '@core/reactive/lazy';
import { string } from '@core/store/fields';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { customerVendorIdIsFree } from './accounting-id-rules';
import { TradingPartner } from './trading-partner';

export class CustomerVendor extends record(
  'customer-vendor',
  { externalAccountingCustomerVendorId: string },
  { extends: TradingPartner },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      externalAccountingCustomerVendorId: this.partnerModelName !== 'broker' && customerVendorIdIsFree(this),
    }));
  }
}
