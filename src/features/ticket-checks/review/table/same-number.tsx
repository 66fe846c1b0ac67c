import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { Ticket } from '@features/tickets/statuses/ticket-status';
import { dayOf } from '@lib/dates/day';
import { countedLoads } from '@lib/hauling/tickets';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';

/**
 * Returns the day's other loads with the same number from the same site. Most likely, one paper ticket was entered twice.
 *
 * Returns undefined if the search fails, so that the user can still decide on the ticket.
 */
export function* ticketsOfSameNumber(ticket: RecordOf<'material-transaction'>): Flow<Ticket[] | undefined> {
  const { ticketNumber, materialSiteId, transactionAt } = ticket;
  if (!ticketNumber || !materialSiteId || !transactionAt) return [];

  const search = ticket.use(QueryAll).perform('material-transaction', {
    filter: {
      'material-site': materialSiteId,
      'transaction-date': dayOf(transactionAt, zoneOf(ticket)),
      'ticket-number': ticketNumber,
    },
    include: 'trip.tender-job-schedule-shift.seller-operations-contact',
    // A search may also find numbers that only contain this one.
    only: (each) => each.ticketNumber === ticketNumber && each.id !== ticket.id,
  });
  const found = yield* orIfFailed(search, undefined);
  return found && countedLoads(found);
}

export const SameNumberNotice = observer(function SameNumberNotice({
  tickets,
  onRetry,
}: {
  tickets: readonly Ticket[] | undefined;
  onRetry: () => void;
}) {
  const formatDateTime = useFormatDateTime();
  if (!tickets)
    return (
      <AlertBox
        title="The ticket number could not be checked"
        className="mx-gutter mt-gutter"
        actions={
          <Btn icon="refresh" onClick={onRetry}>
            Try again
          </Btn>
        }
      >
        Another load may have it too.
      </AlertBox>
    );
  if (tickets.length === 0) return null;

  return (
    <AlertBox tone="yellow" title="Another load has this ticket number" className="mx-gutter mt-gutter">
      {tickets.map((ticket) => (
        <p key={ticket.id}>
          {joinPresent(
            [
              ticket.trip?.tenderJobScheduleShift?.driver?.name,
              formatDateTime(ticket.transactionAt, 'LT', { timeZone: zoneOf(ticket) }),
              ticket.status,
            ],
            ' · ',
          )}
        </p>
      ))}
    </AlertBox>
  );
});
