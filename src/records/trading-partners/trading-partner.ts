import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** The id of a partner in an organization's accounting system. */
export class TradingPartner extends record(
  'trading-partner',
  {
    organization: belongsTo(['broker', 'customer']),
    partner: belongsTo(['broker', 'customer', 'trucker', 'material-site']),
  },
  { abstract: true },
) {}
