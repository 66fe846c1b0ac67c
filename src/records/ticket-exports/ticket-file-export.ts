import { string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A file of tickets in the format of one firm. The response to the save has its text. */
export class TicketFileExport extends record(
  'ticket-file-export',
  { csv: string({ readOnly: true }) },
  { abstract: true },
) {
  get downloadCsv() {
    return `data:text/plain;charset=utf-8,${encodeURIComponent(this.csv ?? '')}`;
  }
}
