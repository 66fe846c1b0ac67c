import { refusal } from '@core/errors/server-error';
import type { App } from '@core/services/app';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { chunk } from '@lib/lists/chunk';
import { compact } from '@lib/values/presence';
import { RawMaterialTransaction } from '@records/ticket-imports/raw-material-transaction';
import type { RawTicketRow } from '@records/tickets/ticket-checksum';
import type { PlanChecksum } from './plan-checksum';
import { ticketIdOf } from './raw-tickets';

const TICKETS_PER_REQUEST = 100;

/**
 * Corrects the job number of the tickets that a site recorded in a time range. Fails at the end if it did not find all of them.
 */
export function* correctRawJobNumbers(
  app: App,
  rows: readonly RawTicketRow[],
  rawJobNumber: string,
  { min, max }: PlanChecksum['range'],
): Flow {
  const unidentified = rows.filter((row) => !ticketIdOf(row));
  const filters = [
    ...chunk(compact(rows.map(ticketIdOf)), TICKETS_PER_REQUEST).map((ids) => ({ id: ids.join(',') })),
    ...chunk(compact(unidentified.map((row) => row.ticket_number)), TICKETS_PER_REQUEST).map((numbers) => ({
      'ticket-number': numbers.join(','),
      'source-type': 'RawMaterialTransaction',
      // A site may start its ticket numbers again from 1. So only the tickets of the time range count.
      ...(min && { 'transaction-at-min': min.toISOString() }),
      ...(max && { 'transaction-at-max': max.toISOString() }),
    })),
  ];

  const found = new Set<RawTicketRow>();

  for (const filter of filters) {
    const tickets = yield* app.use(QueryAll).perform('material-transaction', { filter, include: 'source' });

    for (const { id, source, ticketNumber } of tickets) {
      if (!(source instanceof RawMaterialTransaction)) continue;

      // Two sites may use the same ticket number, so the job number must match, too. An earlier try may have corrected it
      // already.
      const recorded = `${ticketNumber ?? ''} ${source.rawJobNumber ?? ''}`;
      const matches = rows.filter((row) =>
        ticketIdOf(row)
          ? ticketIdOf(row) === id
          : [row.raw_job_number, rawJobNumber].some(
              (number) => `${row.ticket_number ?? ''} ${number ?? ''}` === recorded,
            ),
      );

      if (matches.length > 0) yield* saveValues(source, { ticketJobNumber: rawJobNumber });
      for (const row of matches) found.add(row);
    }
  }

  const missing = rows
    .filter((row) => !found.has(row))
    .map((row) => row.ticket_number ?? 'one without a number');
  if (missing.length > 0)
    throw refusal(`These tickets were not found, so their job number stays: ${missing.join(', ')}`);
}
