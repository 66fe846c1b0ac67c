import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { NarrowableTickets } from '@features/ticket-checks/review/table/narrowable-tickets';
import { TicketLoader } from '@features/ticket-checks/review/ticket-loader';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';

const HIDDEN_COLUMNS: readonly string[] = [];

/** The loads that the invoice bills. */
export const InvoiceTickets = observer(function InvoiceTickets({ invoiceId }: { invoiceId: string }) {
  const loader = useService(TicketLoader);
  const brokerId = useParam('branch_id');
  const tickets = useComputedTask(invoiceId, (invoice) => loader.query({ invoice }));

  return (
    <LoadedItems
      from={tickets}
      items={tickets.value?.filter((ticket) => ticket.isNotInvalidated)}
      empty={{ icon: 'material-transaction', title: 'This invoice bills no tickets' }}
    >
      {(rows) => <NarrowableTickets tickets={rows} brokerId={brokerId} hiddenColumns={HIDDEN_COLUMNS} />}
    </LoadedItems>
  );
});
