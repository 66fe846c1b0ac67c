import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { fewAtOnce } from '@data/loading/few-at-once';
import { QueryAll } from '@data/loading/query-all';
import { IncrementalLoad } from '@data/polling/incremental-load';
import { fetchPreloads } from '@features/tickets/preloads/preloads';
import { chunk } from '@lib/lists/chunk';
import { QUERY_OPTIONS } from '@records/user-sourced-tickets/query-options';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { jobOf, TICKET_TYPE } from './listed-ticket';

const IDS_PER_REQUEST = 100;

type Filter = Record<string, unknown>;

/** Returns the ids in batches, as filter values. All ids at once could make the request's address too long. */
export function idBatches(records: readonly { id: string }[]): string[] {
  return chunk(records, IDS_PER_REQUEST).map((batch) => batch.map(({ id }) => id).join(','));
}

/** Loads the tickets of the lists. It remembers when each filter was last fetched, also after the list was closed. */
export class TicketLoader extends Service {
  private readonly fetchedFilters = new Map<string, IncrementalLoad>();

  /** Loads the tickets that pass a filter, with their inspections and preloads. */
  *query(filter: Filter): Flow<readonly UserSourcedTicket[]> {
    const tickets = yield* this.queryInspected(filter);
    yield* fewAtOnce(idBatches(tickets).map((ids) => () => fetchPreloads(this.app, ids.split(','))));

    return tickets;
  }

  *queryInspected(filter: Filter): Flow<readonly UserSourcedTicket[]> {
    const queryAll = this.use(QueryAll);
    const tickets = yield* queryAll.perform(TICKET_TYPE, {
      ...QUERY_OPTIONS,
      filter,
      sort: 'transaction-at',
    });
    const inspected = tickets.filter(
      (ticket) => jobOf(ticket)?.jobProductionPlan?.isDriverExpectingMaterialTransactionInspection,
    );

    yield* fewAtOnce(
      idBatches(inspected).map(
        (ids) => () =>
          queryAll.perform('material-transaction-inspection', {
            filter: { 'material-transaction': ids },
            include:
              'material-transaction,material-transaction-inspection-rejections.material-transaction-inspection',
          }),
      ),
    );
    return tickets;
  }

  /**
   * Loads the tickets that have changed. A listed ticket may no longer pass the filter, so the listed tickets are also loaded by
   * id.
   */
  *fetchChanges(filter: Filter, listed: readonly UserSourcedTicket[]): Flow {
    const key = JSON.stringify(filter);
    const incremental = this.fetchedFilters.get(key) ?? new IncrementalLoad(this);
    this.fetchedFilters.set(key, incremental);

    yield* incremental.load(key, (changes) => this.fetchSince(changes['updated-at-min'], filter, listed));
  }

  private *fetchSince(since: string | undefined, filter: Filter, listed: readonly UserSourcedTicket[]): Flow {
    const found = new Set(yield* this.query({ ...filter, updated_at_min: since }));
    // The first load returns all tickets that pass the filter. So a listed ticket that is missing in it has changed, and is
    // loaded by id.
    const perhapsChanged = since ? listed : listed.filter((ticket) => !found.has(ticket));

    for (const id of idBatches(perhapsChanged)) yield* this.query({ id, updated_at_min: since });
  }
}
