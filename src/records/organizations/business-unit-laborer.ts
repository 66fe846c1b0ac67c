import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

export class BusinessUnitLaborer extends record('business-unit-laborer', {
  businessUnit: belongsTo('business-unit'),
  laborer: belongsTo('laborer'),
}) {}
