import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { StatusChange } from '../status-changes/status-change';

export class MaterialTransactionStatusChange extends record(
  'material-transaction-status-change',
  { materialTransaction: belongsTo('material-transaction', { inverse: 'materialTransactionStatusChanges' }) },
  { extends: StatusChange },
) {}
