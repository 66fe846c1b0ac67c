import type { App } from '@core/services/app';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { idBatches, TicketLoader } from '@features/tickets/review/ticket-loader';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';

export function* loadTicketsWithEvents(
  app: App,
  filter: Record<string, unknown>,
): Flow<readonly UserSourcedTicket[]> {
  const tickets = (yield* app.use(TicketLoader).query(filter)).filter((ticket) => ticket.isNotInvalidated);

  for (const ids of idBatches(tickets))
    yield* app.use(QueryAll).perform('site-event', {
      filter: { 'material-transaction': ids },
      meta: { site_event: 'current_user_can_update,current_user_can_destroy' },
    });

  return tickets;
}
