import { belongsTo, number, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says that a ticket's load was put on a trailer ahead of its shift. */
export class MaterialTransactionPreload extends record('material-transaction-preload', {
  preloadedAt: dateTime,
  preloadMinutes: number,
  materialTransaction: belongsTo('material-transaction'),
  trailer: belongsTo('trailer'),
}) {}
