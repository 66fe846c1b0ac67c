import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class BrokerVendorMaterialSite extends record(
  'broker-vendor-material-site',
  {
    externalAccountingBrokerVendorId: string,
    organization: belongsTo(['broker']),
    partner: belongsTo('material-site'),
  },
  { resource: 'broker-vendor' },
) {}
