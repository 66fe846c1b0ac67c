import { belongsTo, hasMany, json, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A value that an organization holds, and in whose name people are praised. */
export class CultureValue extends record('culture-value', {
  name: string,
  description: string,
  sequenceIndex: number({ readOnly: true }),
  /** Saving it moves the value there. */
  sequencePosition: json<number | string>({ sent: 'whenSet' }),

  organization: belongsTo('organization', { polymorphic: true }),
  publicPraises: hasMany('public-praise', { inverse: 'cultureValues' }),
}) {}
