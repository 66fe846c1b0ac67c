import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A kind of check that a branch can require for a plan's materials. */
export class QualityControlClassification extends record('quality-control-classification', {
  name: string,
  description: string,
  broker: belongsTo('broker', { inverse: 'qualityControlClassifications' }),
}) {}
