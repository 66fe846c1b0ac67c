import { hasMany } from '@core/store/fields';
import { record } from '@data/records/record';

export class Attachable extends record(
  'attachable',
  {
    fileAttachments: hasMany('file-attachment', { inverse: 'attachedTo' }),
  },
  { abstract: true },
) {}
