import { isRefusal } from '@core/errors/server-error';
import { Route } from '@core/router/route';
import type { RouteName } from '@core/router/route-name';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { findRecordOrRedirect } from '@data/loading/record-behaviours';
import type { Query } from '@data/server/query';
import type { Ticket } from '@features/tickets/statuses/ticket-status';
import { materialTransactionIncludes } from '@records/tickets/material-transaction-includes';

/** Loads a ticket for its page and for the screens beneath it. Each organization has a subclass. */
export abstract class TicketRoute extends Route {
  /** Where the user is taken if the ticket does not exist. */
  abstract readonly listing: RouteName;

  protected readonly query: Pick<Query, 'include' | 'meta'> = {
    include: [...materialTransactionIncludes, 'material-transaction-status-changes.changed-by'],
    meta: { file_attachment: 'textraction_data' },
  };

  override modelTask = modelTask(this, function* (): Flow<Ticket> {
    return yield* findRecordOrRedirect(this, {
      type: 'material-transaction',
      id: this.param('material_transaction_id'),
      query: this.query,
      listing: this.listing,
      isLost: isRefusal,
    });
  });
}
