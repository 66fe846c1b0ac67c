import { belongsTo, string, boolean, day, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';
import { TicketFileExport } from './ticket-file-export';

export class CorvaneMaterialTransactionExport extends record(
  'corvane-material-transaction-export',
  {
    transactionDate: day,
    toAddresses: string,
    isTest: boolean,
    createdAt: dateTime({ readOnly: true }),
    createdBy: belongsTo('user'),
  },
  { abstract: true, extends: TicketFileExport },
) {
  get downloadFilename() {
    return `${this.modelName}-${this.transactionDate ?? ''}.csv`;
  }
}

export class CorvaneInboundMaterialTransactionExport extends record(
  'corvane-inbound-material-transaction-export',
  {},
  { extends: CorvaneMaterialTransactionExport },
) {
  readonly direction = 'inbound';
}

export class CorvaneOutboundMaterialTransactionExport extends record(
  'corvane-outbound-material-transaction-export',
  {},
  { extends: CorvaneMaterialTransactionExport },
) {
  readonly direction = 'outbound';
}
