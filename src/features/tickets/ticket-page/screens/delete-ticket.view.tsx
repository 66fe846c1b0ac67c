import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { TripMoves } from '@features/tickets/trips/trip-moves';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { TicketRoute } from './ticket.route';

export const DeleteTicketView = observer(function DeleteTicketView() {
  const { modelTask, listing } = useRoute(TicketRoute);
  const tripMoves = useService(TripMoves);

  return (
    <DeletePage
      from={modelTask}
      kind="Ticket"
      nameOf={({ ticketNumber }) => `ticket ${ticketNumber ?? 'without a number'}`}
      destroy={(ticket) => tripMoves.deleteTransaction(ticket)}
      successMessage="Transaction deleted"
      failureMessage="There was a problem destroying the material transaction."
      cancelTo="~material-transactions.show"
      doneTo={listing}
    />
  );
});
