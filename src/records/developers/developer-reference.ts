import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class DeveloperReference extends record('developer-reference', {
  value: string,
  developerReferenceType: belongsTo('developer-reference-type'),
  subject: belongsTo('developer-reference-subject', { polymorphic: true, inverse: 'developerReferences' }),
}) {}
