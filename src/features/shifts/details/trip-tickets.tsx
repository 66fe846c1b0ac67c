import { useApp } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { sortByDate } from '@lib/dates/compare-dates';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { ShiftProps } from '../frame/shift';

const INCLUDES = 'trip,material-type,material-unit-of-measure-quantities.unit-of-measure';

/** The tickets of a working shift. They are read from the store, so one that is entered shows at once. */
export const TripTickets = observer(function TripTickets({
  shift,
  actions,
}: ShiftProps & { actions?: ReactNode }) {
  const app = useApp();
  const formatDateTime = useFormatDateTime();

  const load = useComputedTask(shift.id, function* (id) {
    return yield* app
      .use(QueryAll)
      .perform('material-transaction', { filter: { 'tender-job-schedule-shift': id }, include: INCLUDES });
  });
  useRefreshWhileShown(load);

  const tickets = app
    .use(Store)
    .peekAll('material-transaction')
    .filter((ticket) => {
      const trip = ticket.tripId ? app.use(Store).peek('trip', ticket.tripId) : undefined;
      return !ticket.isNew && ticket.isNotInvalidated && trip?.tenderJobScheduleShiftId === shift.id;
    });

  return (
    <Card
      title="Tickets"
      subtitle={
        tickets.length > 0 &&
        `${countOf(tickets.length, 'load')} · ${formatQuantity(sumBy(tickets, 'tons'))} tons`
      }
      actions={actions}
    >
      <LoadedList
        aria-label="Tickets"
        size="xs"
        from={load}
        items={sortByDate(tickets, 'transactionAt')}
        empty={{ icon: 'material-transaction', title: 'No tickets yet' }}
      >
        {(ticket) => (
          <ListItem
            link={{
              to: '~shifts.show.material-transactions.show',
              params: { material_transaction_id: ticket.id },
            }}
            title={ticket.ticketNumber ?? 'No number'}
            subtitle={
              <Facts
                of={[
                  formatDateTime(ticket.transactionAt, 'LT', { timeZone: shift.timeZoneId }),
                  ticket.materialType?.displayName ?? ticket.materialType?.name,
                ]}
              />
            }
            aside={
              <>
                {ticket.status !== 'accepted' && <StatusBadge status={ticket.status} />}
                <span className="text-ink tabular-nums">{formatQuantity(ticket.tons)} tons</span>
              </>
            }
          />
        )}
      </LoadedList>
    </Card>
  );
});
