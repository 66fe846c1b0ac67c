import { belongsTo, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A dated series of values, such as a published fuel price. Without a branch it serves all of them. */
export class CostIndex extends record('cost-index', {
  name: string,
  description: string,
  url: string,
  broker: belongsTo('broker', { sync: true }),
  entries: hasMany('cost-index-entry', { inverse: 'costIndex', sync: true, readOnly: true }),
  rateAdjustments: hasMany('rate-adjustment', { readOnly: true }),
}) {}
