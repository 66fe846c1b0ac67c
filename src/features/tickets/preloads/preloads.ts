import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { joinPresent } from '@lib/text/join';

export type Preload = RecordOf<'material-transaction-preload'>;

export function* fetchPreloads(app: App, ticketIds: readonly string[]): Flow<readonly Preload[]> {
  return yield* app.use(QueryAll).perform('material-transaction-preload', {
    ids: { material_transaction: ticketIds },
    include: 'trailer,trailer.trucker,material-transaction',
  });
}

/** Returns a ticket's preload from the store. Load it first. */
export function preloadOf(ticket: BaseModel): Preload | undefined {
  return ticket
    .use(Store)
    .peekAll('material-transaction-preload')
    .find(({ isNew, materialTransactionId }) => !isNew && materialTransactionId === ticket.id);
}

export function preloadLabel({ trailer }: Preload): string {
  return joinPresent([trailer?.number, trailer?.trucker?.companyName], ' - ');
}
