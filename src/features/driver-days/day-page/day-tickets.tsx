import { useApp } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { loadTicketsWithEvents } from '@features/tickets/ticket-events/load-tickets-with-events';
import { TicketEventsTable } from '@features/tickets/ticket-events/ticket-events-table';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import type { DayViewProps } from './day-view-props';

/** The day's tickets with their inspections. */
export const DayTickets = observer(function DayTickets({ driverDay }: DayViewProps) {
  const app = useApp();
  const shiftIds = driverDay.tenderJobScheduleShifts.map(({ id }) => id).join(',');

  const tickets = useComputedTask(shiftIds, function* (ids) {
    return ids ? yield* loadTicketsWithEvents(app, { tender_job_schedule_shift: ids }) : [];
  });

  return (
    <LoadedItems
      from={tickets}
      empty={{ icon: 'material-transaction', title: 'Nothing was hauled on this day' }}
    >
      {(rows) => <TicketEventsTable tickets={rows} />}
    </LoadedItems>
  );
});
