import { useComputedTask } from '@core/views/use-computed-task';
import { sortByDate } from '@lib/dates/compare-dates';
import { zoneOf } from '@records/zones/zone-of';
import { Loaded } from '@ui/states/loaded';
import { StatusChangeDisplay } from '@ui/status/status-change-display';
import { observer } from 'mobx-react-lite';
import type { TicketProps } from './ticket-status';

/** A ticket's history, oldest first. */
export const TicketStatusChanges = observer(function TicketStatusChanges({ ticket }: TicketProps) {
  const loaded = useComputedTask(ticket, (current) =>
    current.reload({ include: 'material-transaction-status-changes' }),
  );

  return (
    <Loaded from={loaded} isInset>
      {(loadedTicket) => (
        <ol aria-label="History" className="grid grid-cols-1 gap-3">
          {sortByDate(loadedTicket.materialTransactionStatusChanges, 'changedAt').map((change) => (
            <li key={change.id}>
              <StatusChangeDisplay statusChange={change} timeZoneId={zoneOf(loadedTicket)} />
            </li>
          ))}
        </ol>
      )}
    </Loaded>
  );
});
