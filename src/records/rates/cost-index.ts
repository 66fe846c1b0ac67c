import { belongsTo, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A series of values over time, such as a published fuel price. Without a branch, all branches can use it. */
export class CostIndex extends record('cost-index', {
  name: string,
  description: string,
  url: string,
  broker: belongsTo('broker', { sync: true }),
  entries: hasMany('cost-index-entry', { inverse: 'costIndex', sync: true, readOnly: true }),
  rateAdjustments: hasMany('rate-adjustment', { readOnly: true }),
}) {}
