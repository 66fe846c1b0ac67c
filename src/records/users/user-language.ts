import { belongsTo, boolean } from '@core/store/fields';
import { record } from '@data/records/record';

export class UserLanguage extends record('user-language', {
  isDefault: boolean,
  user: belongsTo('user', { inverse: 'userLanguages' }),
  language: belongsTo('language'),
}) {}
