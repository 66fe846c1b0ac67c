import { hasMany } from '@core/store/fields';
import { record } from '@data/records/record';

export class Commentable extends record(
  'commentable',
  { comments: hasMany('comment', { inverse: 'commentable', readOnly: true }) },
  { abstract: true },
) {}
