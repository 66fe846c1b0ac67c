import { hasMany } from '@core/store/fields';
import { record } from '@data/records/record';
import { materialTransactionFields } from './material-transaction-fields';

export class MaterialTransactionLite extends record(
  'material-transaction-lite',
  { ...materialTransactionFields, fileAttachments: hasMany('file-attachment') },
  { resource: 'material-transaction' },
) {}
