import { routeView } from '@core/router/route-view';
import { uniq } from '@lib/lists/uniq';
import { compact, presence } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { FilterControl } from '@ui/filters/filter-control';
import { PageLayout } from '@ui/page/page-layout';
import { Select } from '@ui/selects/select';
import { LoadedItems } from '@ui/states/loaded-items';
import { SelectableTable } from '@ui/tables/selectable-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { UnmatchedTicket } from '../records/unmatching-management';
import { ShiftAssignmentDialog } from '../shift-assignment-dialog';
import { rawTicketOf, UnmatchedTicketsRoute } from './unmatched-tickets.route';

export const UnmatchedTicketsView = routeView(UnmatchedTicketsRoute, ({ screen, modelTask }) => {
  const { rawHaulerType } = screen;
  const loaded = modelTask.value ?? [];
  const haulerTypes = uniq(compact(loaded.map((ticket) => rawTicketOf(ticket)?.haulerType)));
  const tickets = loaded.filter(
    (ticket) => !rawHaulerType || rawTicketOf(ticket)?.haulerType === rawHaulerType,
  );

  return (
    <PageLayout
      title="Tickets"
      subtitle="Loads that no shift has been found for. Select them to link them to one."
      icon="material-transaction"
      toolbar={
        <div className="flex flex-wrap items-center gap-2">
          <FilterControl screen={screen} name="startOn" place="bar" />
          <Select<string>
            label="Hauler type"
            className="w-48"
            isLabelHidden
            isClearable
            blankLabel="Any hauler type"
            options={haulerTypes.map((value) => ({ value, label: value }))}
            selectedLabel={rawHaulerType}
            value={rawHaulerType}
            onChange={(type) => (screen.rawHaulerType = type ?? '')}
          />
        </div>
      }
    >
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
      noun="ticket"
      nameOf={ticketNumberOf}
      rows={tickets}
      columns={[
        { header: 'Ticket', value: ticketNumberOf },
        {
          header: 'Time',
          value: (ticket) => ticket.transactionAt,
          cell: (ticket) =>
            formatDateTime(ticket.transactionAt, 'MMM D, h:mm A', { timeZone: ticket.timeZoneId }),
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
          type: 'number',
          format: { precision: 2 },
          total: 'sum',
          value: (ticket) => ticket.quantitySum,
        },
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
  selected: readonly UnmatchedTicket[];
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
          // Those that were linked leave the list, so that a second try sends only the rest.
          onShiftAssignmentError={reload}
          onClose={() => setIsLinking(false)}
        />
      )}
    </>
  );
}
