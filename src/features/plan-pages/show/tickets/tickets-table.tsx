import { useService } from '@core/services/use-service';
import { CostCodeSplit } from '@features/plans/cost-code-swap/cost-code-split';
import type { PlanProps } from '@features/plans/frame/plan';
import { FileAttachmentItem } from '@features/record-controls/attachments/file-attachment-item';
import type { Ticket } from '@features/tickets/statuses/ticket-status';
import { loadsOfSameNumber } from '@lib/hauling/tickets';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { List } from '@ui/lists/list';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { TicketTools } from './ticket-tools';
import { TONS } from './tons-column';

const driverOf = (ticket: Ticket) => ticket.trip?.tenderJobScheduleShift?.driver?.name;
const labelOf = (ticket: Ticket) => joinPresent(['Ticket', ticket.ticketNumber], ' ');

export const TicketsTable = observer(function TicketsTable({
  plan,
  tickets,
}: PlanProps & { tickets: readonly Ticket[] }) {
  const formatDateTime = useFormatDateTime();
  const twins = loadsOfSameNumber(tickets);

  return (
    <DataTable
      aria-label="Tickets"
      rows={tickets}
      emptyText="No tickets yet"
      defaultSort={{ by: 'Time', direction: 'ascending' }}
      details={{ labelOf, render: (ticket) => <TicketDetails plan={plan} ticket={ticket} /> }}
      columns={[
        {
          header: 'Time',
          value: (ticket) => ticket.transactionAt,
          cell: (ticket) => formatDateTime(ticket.transactionAt, 'LT', { timeZone: zoneOf(ticket) }),
        },
        { header: 'Ticket', isWideOnly: true, value: (ticket) => ticket.ticketNumber },
        { header: 'Driver', isWideOnly: true, value: driverOf },
        { ...TONS, value: (ticket) => (ticket.isCounted ? ticket.tons : null) },
        {
          header: 'Status',
          className: 'max-sm:whitespace-normal',
          value: (ticket) => ticket.status,
          cell: (ticket) => (
            <>
              <StatusBadge status={ticket.isVoided ? 'voided' : ticket.status} />{' '}
              {twins.has(ticket) && <Badge tone="red">Same number</Badge>}
            </>
          ),
        },
      ]}
    />
  );
});

const TicketDetails = observer(function TicketDetails({ plan, ticket }: PlanProps & { ticket: Ticket }) {
  const { materialType, materialSite, fileAttachments } = ticket;
  const { isMemberOfBranch } = useService(SessionUser);

  return (
    <Card shouldAnimate={false}>
      <CardRow label="Ticket">{joinPresent([ticket.ticketNumber, driverOf(ticket)], ' · ')}</CardRow>
      <CardRow label="Material">{materialType?.name}</CardRow>
      <CardRow label="From">
        {joinPresent([materialSite?.name, materialSite?.materialSupplier?.name], ' · ')}
      </CardRow>
      <CardRow label="Booked to">
        <CostCodeSplit
          plan={plan}
          label={labelOf(ticket)}
          subjectModelName="material-transaction"
          subjectId={ticket.id}
          allocation={ticket.materialTransactionCostCodeAllocation}
        />
      </CardRow>

      <List aria-label="Attached files" size="xs">
        {fileAttachments.map((attachment) => (
          <FileAttachmentItem key={attachment.id} attachment={attachment} isReadOnly />
        ))}
      </List>

      {isMemberOfBranch && <TicketTools plan={plan} ticket={ticket} />}
    </Card>
  );
});
