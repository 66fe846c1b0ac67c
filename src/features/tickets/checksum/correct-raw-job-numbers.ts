import type { App } from '@core/services/app';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { chunk } from '@lib/lists/chunk';
import { compact } from '@lib/values/presence';
import { RawMaterialTransaction } from '@records/ticket-imports/raw-material-transaction';
import type { RawTicketRow } from '@records/tickets/ticket-checksum';

const TICKETS_PER_REQUEST = 100;

/** Gives what a site recorded the job number that it should have had. */
export function* correctRawJobNumbers(app: App, rows: readonly RawTicketRow[], rawJobNumber: string): Flow {
  const former = new Set(rows.map((row) => `${row.ticket_number} ${row.raw_job_number}`));

  for (const numbers of chunk(compact(rows.map((row) => row.ticket_number)), TICKETS_PER_REQUEST)) {
    const tickets = yield* app.use(QueryAll).perform('material-transaction', {
      filter: { 'ticket-number': numbers.join(','), 'source-type': 'RawMaterialTransaction' },
      include: 'source',
    });

    // Two sites can use one ticket number, but hardly for the same job.
    for (const { source, ticketNumber } of tickets)
      if (source instanceof RawMaterialTransaction && former.has(`${ticketNumber} ${source.rawJobNumber}`))
        yield* saveValues(source, { ticketJobNumber: rawJobNumber });
  }
}
