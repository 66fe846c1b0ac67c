import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A trade by which a branch sorts its laborers. */
export class Craft extends record('craft', {
  name: string,
  code: string,
  broker: belongsTo('broker', { inverse: 'crafts', sync: true }),
}) {}
