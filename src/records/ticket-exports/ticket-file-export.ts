import { string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Tickets in one firm's own layout. The server fills in the file's text. */
export class TicketFileExport extends record(
  'ticket-file-export',
  { csv: string({ readOnly: true }) },
  { abstract: true },
) {}
