import { belongsTo, number, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says that a load was put on its trailer before the shift. */
export class MaterialTransactionPreload extends record('material-transaction-preload', {
  preloadedAt: dateTime,
  preloadMinutes: number,
  materialTransaction: belongsTo('material-transaction'),
  trailer: belongsTo('trailer'),
}) {}
