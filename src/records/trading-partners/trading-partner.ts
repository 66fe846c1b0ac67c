import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** Holds the id by which an organization's accounting system knows one of its partners. */
export class TradingPartner extends record(
  'trading-partner',
  {
    organization: belongsTo(['broker', 'customer']),
    partner: belongsTo(['broker', 'customer', 'trucker', 'material-site']),
  },
  { abstract: true },
) {}
