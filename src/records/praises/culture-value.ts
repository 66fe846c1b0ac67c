import { belongsTo, hasMany, json, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A value of an organization, such as honesty, for which people can be praised. */
export class CultureValue extends record('culture-value', {
  name: string,
  description: string,
  sequenceIndex: number({ readOnly: true }),
  /** Save this to move the culture value in its list. */
  sequencePosition: json<number | string>({ sent: 'whenSet' }),

  organization: belongsTo('organization', { polymorphic: true }),
  publicPraises: hasMany('public-praise', { inverse: 'cultureValues' }),
}) {}
