import { routeView } from '@core/router/route-view';
import type { Seen } from '@data/persistence/recheck';
import { AlsoWaiting } from '@features/record-controls/also-waiting/also-waiting';
import { formatNumber } from '@lib/numbers/format-number';
import { presence } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { RefreshUnlessTicked } from '@ui/selection/refresh-unless-ticked';
import { useRowSelection } from '@ui/selection/use-row-selection';
import { LoadedItems } from '@ui/states/loaded-items';
import { SelectableTable } from '@ui/tables/selectable-table';
import { unitTotals } from '@ui/tables/unit-totals';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { UnmatchedTicket } from '../records/unmatching-management';
import { ShiftAssignmentDialog } from '../shift-assignment-dialog';
import { rawTicketOf, UnmatchedTicketsRoute } from './unmatched-tickets.route';

/** Also the name of the table's selection. */
const NOUN = 'ticket';

export const UnmatchedTicketsView = routeView(UnmatchedTicketsRoute, ({ route, screen, modelTask }) => {
  const { rawHaulerType } = screen;
  const selection = useRowSelection<UnmatchedTicket>(NOUN);
  const tickets = modelTask.value?.filter(
    (ticket) => !rawHaulerType || rawTicketOf(ticket)?.haulerType === rawHaulerType,
  );

  return (
    <PageLayout
      title="Tickets Without a Shift"
      subtitle="Loads that no shift has been found for. Select them to link them to one."
      icon="material-transaction"
      toolbar={<ListFilters screen={screen} />}
    >
      <AlsoWaiting
        noun="older ticket"
        of={['material-transactions', 'transaction-at']}
        filter={{ ...route.scope, 'is-voided': false }}
        firstDay={screen.period.startOn}
        zone={route.zone}
        onShow={(earliestDay) => (screen.startOn = earliestDay)}
      />
      <RefreshUnlessTicked load={modelTask} selection={selection} every={5 * 60_000} />
      <LoadedItems
        from={modelTask}
        items={tickets}
        empty={{
          icon: 'material-transaction',
          title: 'No unmatched tickets on these days',
          description: "A supplier's ticket shows here when no shift can be found for it.",
        }}
      >
        {(rows) => <UnmatchedTable tickets={rows} reload={modelTask.reload} />}
      </LoadedItems>
    </PageLayout>
  );
});

const TWO_DECIMALS = { precision: 2 };
const ticketNumberOf = (ticket: UnmatchedTicket) => ticket.ticketNumber;

const UnmatchedTable = observer(function UnmatchedTable({
  tickets,
  reload,
}: {
  tickets: readonly UnmatchedTicket[];
  reload: () => void;
}) {
  const formatDateTime = useFormatDateTime();

  return (
    <SelectableTable
      aria-label="Unmatched tickets"
      noun={NOUN}
      nameOf={ticketNumberOf}
      rows={tickets}
      columns={[
        { header: 'Ticket', value: ticketNumberOf },
        {
          header: 'Time',
          value: (ticket) => ticket.transactionAt,
          cell: (ticket) =>
            formatDateTime(ticket.transactionAt, 'MMM D, h:mm A', { timeZone: zoneOf(ticket) }),
        },
        { header: 'Job number', isWideOnly: true, value: (ticket) => rawTicketOf(ticket)?.ticketJobNumber },
        {
          header: 'Truck',
          isWideOnly: true,
          value: (ticket) =>
            presence(rawTicketOf(ticket)?.rawData?.truck_name) ?? rawTicketOf(ticket)?.rawData?.truck_id,
        },
        { header: 'Hauler type', isWideOnly: true, value: (ticket) => rawTicketOf(ticket)?.haulerType },
        {
          header: 'Site',
          isWideOnly: true,
          className: 'min-w-32 whitespace-normal',
          value: (ticket) => ticket.materialSite?.name,
        },
        {
          header: 'Material',
          isWideOnly: true,
          className: 'min-w-32 whitespace-normal',
          value: (ticket) => ticket.materialTypeDisplayName,
        },
        {
          header: 'Quantity',
          isWideOnly: true,
          type: 'number',
          format: TWO_DECIMALS,
          total: (all) =>
            unitTotals(
              all.map(({ amount }) => amount),
              TWO_DECIMALS,
            ),
          value: (ticket) => ticket.quantitySum,
          cell: ({ amount }) => formatNumber(amount.quantity, TWO_DECIMALS),
        },
        { header: 'Unit', isWideOnly: true, value: ({ amount }) => amount.unit },
      ]}
      bulkActions={(selected, clear) => <LinkAction {...{ selected, clear, reload }} />}
    />
  );
});

function LinkAction({
  selected,
  clear,
  reload,
}: {
  selected: readonly Seen<UnmatchedTicket>[];
  clear: () => void;
  reload: () => void;
}) {
  const [isLinking, setIsLinking] = useState(false);

  return (
    <>
      <Btn variant="primary" icon="link" onClick={() => setIsLinking(true)}>
        Link to a Shift
      </Btn>
      {isLinking && (
        <ShiftAssignmentDialog
          tickets={selected}
          afterChange={() => {
            clear();
            reload();
          }}
          // The linked tickets leave the list. So a second try sends only the rest.
          onShiftAssignmentError={reload}
          onClose={() => setIsLinking(false)}
        />
      )}
    </>
  );
}
