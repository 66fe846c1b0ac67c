import { hasMany } from '@core/store/fields';
import { record } from '@data/records/record';
import { formatterExportFields } from './formatter-export-fields';

/** The file that a formatter has made from tickets. */
export class MaterialTransactionsExport extends record('material-transactions-export', {
  ...formatterExportFields,
  materialTransactions: hasMany('material-transaction'),
}) {}
