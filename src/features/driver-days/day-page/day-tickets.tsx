import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { NarrowableTickets } from '@features/ticket-checks/review/table/narrowable-tickets';
import { TicketLoader } from '@features/ticket-checks/review/ticket-loader';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import type { DayViewProps } from './day-view-props';

/** All tickets of a day have the same trucker and driver. */
const HIDDEN_COLUMNS = ['trucker', 'driver'];

/** Lists the day's tickets, so that the office can check them against their photos. */
export const DayTickets = observer(function DayTickets({ driverDay }: DayViewProps) {
  const loader = useService(TicketLoader);
  const brokerId = useParam('branch_id');
  const shiftIds = driverDay.tenderJobScheduleShifts.map(({ id }) => id).join(',');

  const tickets = useComputedTask(shiftIds, function* (ids) {
    return ids ? yield* loader.query({ tender_job_schedule_shift: ids }) : [];
  });

  return (
    <LoadedItems
      from={tickets}
      items={tickets.value?.filter((ticket) => ticket.isNotInvalidated)}
      empty={{ icon: 'material-transaction', title: 'Nothing was hauled on this day' }}
    >
      {(rows) => <NarrowableTickets tickets={rows} brokerId={brokerId} hiddenColumns={HIDDEN_COLUMNS} />}
    </LoadedItems>
  );
});
