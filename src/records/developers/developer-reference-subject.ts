import { hasMany } from '@core/store/fields';
import { record } from '@data/records/record';

export class DeveloperReferenceSubject extends record(
  'developer-reference-subject',
  {
    developerReferences: hasMany('developer-reference', { inverse: 'subject' }),
  },
  { abstract: true },
) {}
