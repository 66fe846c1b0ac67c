import { hasMany } from '@core/store/fields';
import { record } from '@data/records/record';
import { formatterExportFields } from './formatter-export-fields';

/** Tickets put through a formatter. */
export class MaterialTransactionsExport extends record('material-transactions-export', {
  ...formatterExportFields,
  materialTransactions: hasMany('material-transaction'),
}) {}
