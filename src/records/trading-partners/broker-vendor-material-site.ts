import { lazy } from '@core/reactive/lazy';
import { belongsTo, string } from '@core/store/fields';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { brokerVendorIdIsFree } from './accounting-id-rules';

export class BrokerVendorMaterialSite extends record(
  'broker-vendor-material-site',
  {
    externalAccountingBrokerVendorId: string,
    organization: belongsTo(['broker']),
    partner: belongsTo('material-site'),
  },
  { resource: 'broker-vendor' },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      externalAccountingBrokerVendorId:
        Boolean(this.partnerId) && brokerVendorIdIsFree(this, 'material-site'),
    }));
  }
}
