import { belongsTo, boolean, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

export class RawMaterialTransactionImportResult extends record('raw-material-transaction-import-result', {
  hasErrors: boolean,
  endedAt: dateTime,
  source: belongsTo(['material-site', 'material-supplier']),
  broker: belongsTo('broker'),
}) {}
