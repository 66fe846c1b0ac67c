import { groupToMap } from '@lib/lists/group-by';
import { sumBy } from '@lib/numbers/statistics';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { ChartTicket } from '../records/chart-ticket';
import type { SiteDay } from '../site-day';

interface CustomerRow {
  key: string;
  customer: string;
  material: string;
  tickets: readonly ChartTicket[];
}

/** Adds up the day's tickets by customer and material. */
export const TicketsTab = observer(function TicketsTab({ day }: { day: SiteDay }) {
  const customerOf = (ticket: ChartTicket) =>
    ticket.jobProductionPlan?.customer?.companyName ?? 'Not on a plan';
  const materialOf = (ticket: ChartTicket) => ticket.materialType?.displayName ?? 'Other material';

  const rows = [...groupToMap(day.tickets, (ticket) => `${customerOf(ticket)}|${materialOf(ticket)}`)].map(
    ([key, tickets]): CustomerRow => ({
      key,
      customer: customerOf(tickets[0]),
      material: materialOf(tickets[0]),
      tickets,
    }),
  );

  return (
    <DataTable<CustomerRow>
      title="Tickets"
      isExportable
      rows={rows}
      rowKey={({ key }) => key}
      emptyText={day.isLoading ? 'Loading…' : 'No tickets yet'}
      columns={[
        { header: 'Customer', value: (row) => row.customer, wraps: true },
        { header: 'Material', value: (row) => row.material, wraps: true },
        {
          header: 'Loads',
          type: 'number',
          value: (row) => row.tickets.length,
          total: 'sum',
          isWideOnly: true,
        },
        {
          header: 'Tons',
          type: 'number',
          value: (row) => sumBy(row.tickets, 'tons'),
          format: { precision: 1 },
          total: 'sum',
        },
      ]}
    />
  );
});
