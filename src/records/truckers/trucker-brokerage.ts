import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says that `trucker` passes work on to `brokeredTrucker`. */
export class TruckerBrokerage extends record('trucker-brokerage', {
  trucker: belongsTo('trucker', { sync: true }),
  brokeredTrucker: belongsTo('trucker', { sync: true }),
}) {}
