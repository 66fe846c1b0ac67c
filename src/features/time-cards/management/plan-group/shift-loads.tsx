import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { TicketStatusActions } from '@features/tickets/statuses/ticket-status-actions';
import { chunk } from '@lib/lists/chunk';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { QUERY_OPTIONS } from '@records/user-sourced-tickets/query-options';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { zoneOf } from '@records/zones/zone-of';
import { Loaded } from '@ui/states/loaded';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { ManagedShift } from '../records/managed-shift';

const COST_CODES_PER_REQUEST = 20;

/** A shift's tickets with their cost codes. A row unfolds to change its ticket's status. */
export const ShiftLoads = observer(function ShiftLoads({
  shift,
  reload,
}: {
  shift: ManagedShift;
  reload: () => void;
}) {
  const store = useService(Store);
  const formatDateTime = useFormatDateTime();

  // A colleague who corrects a ticket changes the shift's tons.
  const key = [shift.idsOf('materialTransactions').join(','), shift.tons] as const;
  const tickets = useComputedTask(key, function* ([id]) {
    const found = yield* shift
      .use(QueryAll)
      .perform('user-sourced-material-transaction.material-transaction', {
        ...QUERY_OPTIONS,
        filter: { id },
        sort: 'transaction-at,id',
      });

    for (const ids of chunk(uniq(found.flatMap(costCodeIdsOf)), COST_CODES_PER_REQUEST))
      yield* store.query('cost-code', {
        filter: { id: ids.join(',') },
        page: { limit: COST_CODES_PER_REQUEST },
      });

    return found;
  });

  return (
    <LoadedItems from={tickets} empty={{ title: 'No tickets', isCompact: true }}>
      {(rows) => (
        <DataTable
          title="Tickets"
          rows={rows}
          details={{
            labelOf: (ticket) => `ticket ${ticket.ticketNumber ?? 'without a number'}`,
            render: (ticket) => (
              <TicketStatus
                id={ticket.id}
                afterChange={() => {
                  tickets.retry();
                  reload();
                }}
              />
            ),
          }}
          columns={[
            { header: 'Ticket', value: (ticket) => ticket.ticketNumber },
            {
              header: 'Time',
              cell: (ticket) => formatDateTime(ticket.transactionAt, 'LT', { timeZone: zoneOf(shift) }),
            },
            { header: 'Material', isWideOnly: true, value: (ticket) => ticket.materialTypeDisplayName },
            { header: 'Tons', type: 'number', format: { precision: 2 }, value: (ticket) => ticket.tons },
            {
              header: 'Cost codes',
              isWideOnly: true,
              value: (ticket) =>
                joinPresent(
                  costCodeIdsOf(ticket).map((id) => store.peek('cost-code', id)?.code),
                  ', ',
                ),
            },
            {
              header: 'Status',
              cell: (ticket) => <StatusBadge status={ticket.isVoided ? 'voided' : ticket.status} />,
            },
          ]}
        />
      )}
    </LoadedItems>
  );
});

function costCodeIdsOf(ticket: UserSourcedTicket): string[] {
  return compact(
    ticket.materialTransactionCostCodeAllocation?.details.map((detail) => detail.cost_code_id) ?? [],
  ).map(String);
}

const TicketStatus = observer(function TicketStatus({
  id,
  afterChange,
}: {
  id: string;
  afterChange: () => void;
}) {
  const store = useService(Store);
  const loaded = useComputedTask(id, () => store.find('material-transaction', id, { reload: true }));

  return (
    <Loaded from={loaded}>
      {(ticket) => (
        <div className="flex flex-wrap gap-2">
          <TicketStatusActions ticket={ticket} afterChange={afterChange} />
        </div>
      )}
    </Loaded>
  );
});
