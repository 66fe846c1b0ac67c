import { TicketDiversion } from '@features/tickets/diversions/ticket-diversion';
import { TicketSalesCustomer } from '@features/tickets/editing/ticket-sales-customer';
import { TicketPreload } from '@features/tickets/preloads/ticket-preload';
import type { TicketProps } from '@features/tickets/statuses/ticket-status';
import { TripTickets } from '@features/tickets/trips/trip-tickets';
import type { Maybe } from '@lib/values/presence';
import { CardRow } from '@ui/cards/card-row';
import { observer } from 'mobx-react-lite';

/** Rows of a card with the branch's bookkeeping of a ticket. Each value can be edited in place. */
export const BookingRows = observer(function BookingRows({
  ticket,
  brokerId,
}: TicketProps & { brokerId: Maybe<string> }) {
  return (
    <>
      {ticket.trip && (
        <CardRow label="Trip">
          <TripTickets trip={ticket.trip} />
        </CardRow>
      )}
      <CardRow label="Sold to">
        <TicketSalesCustomer {...{ ticket, brokerId }} />
      </CardRow>
      <CardRow label="Diversion">
        <TicketDiversion {...{ ticket, brokerId }} />
      </CardRow>
      <CardRow label="Preload">
        <TicketPreload {...{ ticket, brokerId }} />
      </CardRow>
    </>
  );
});
