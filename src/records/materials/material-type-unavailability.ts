import { belongsTo, string, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

export class MaterialTypeUnavailability extends record('material-type-unavailability', {
  startAt: dateTime,
  endAt: dateTime,
  description: string,
  materialType: belongsTo('material-type'),
}) {}
