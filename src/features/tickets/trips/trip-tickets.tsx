import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import type { Ticket } from '@features/tickets/statuses/ticket-status';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { TripMoves } from './trip-moves';

/** Lists the tickets of one trip. The user can add other tickets of the shift, and take tickets out. */
export const TripTickets = observer(function TripTickets({ trip }: { trip: RecordOf<'trip'> }) {
  const moves = useService(TripMoves);
  const formatDateTime = useFormatDateTime();
  const [addedId, setAddedId] = useState<string | null>(null);

  const moveTask = useTask({ policy: 'enqueue', captureErrors: true }, function* (move: () => Run<void>) {
    yield* move();
    setAddedId(null);
  });

  // Loads the tickets again for each trip, because the driver goes on entering some.
  const ofShift = useComputedTask(trip.tenderJobScheduleShiftId, function* (shiftId) {
    if (!shiftId) return [];

    return yield* moves.use(QueryAll).perform('material-transaction', {
      filter: { tender_job_schedule_shift: shiftId },
      include: 'trip',
      sort: 'transaction-at',
    });
  });

  const tickets = trip.materialTransactions;
  // The chosen ticket may be on the trip already although its move was refused half-way. It stays chosen, for another try.
  const others = (ofShift.value ?? []).filter(({ id, tripId }) => tripId !== trip.id || id === addedId);
  const labelOf = (ticket: Ticket) => {
    const time = formatDateTime(ticket.transactionAt, 'LT', { timeZone: zoneOf(ticket) });
    return joinPresent([ticket.ticketNumber, time], ' · ');
  };

  return (
    <div className="grid grid-cols-1 gap-2">
      <p>{joinPresent([trip.origin?.name, trip.destination?.name], ' to ')}</p>

      {tickets.length > 1 && (
        <List aria-label="Tickets of the trip" size="xs" isInset>
          {tickets.map((ticket) => (
            <ListItem
              key={ticket.id}
              title={labelOf(ticket)}
              actions={
                <Btn
                  size="sm"
                  isDisabled={moveTask.isRunning}
                  onClick={() => moveTask.start(() => moves.removeTransactionFromTrip(ticket.id))}
                >
                  Take Out
                </Btn>
              }
            />
          ))}
        </List>
      )}

      {others.length > 0 && (
        <div className="grid max-w-sm grid-cols-[minmax(0,1fr)_auto] gap-2">
          <Select<string>
            label="Ticket to add to the trip"
            isLabelHidden
            size="sm"
            blankLabel="Add a ticket to this trip"
            options={idOptions(others, labelOf)}
            value={addedId}
            onChange={setAddedId}
          />
          {addedId && (
            <Btn
              size="sm"
              isPending={moveTask.isRunning}
              onClick={() => moveTask.start(() => moves.addTransactionToTrip(addedId, trip))}
            >
              Add
            </Btn>
          )}
        </div>
      )}

      <FailedPart from={ofShift} />
      <ServerErrors errors={moveTask.serverErrors} />
    </div>
  );
});
