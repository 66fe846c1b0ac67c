import { formatInZone } from '@lib/dates/format-in-zone';
import { inZone } from '@lib/dates/instant';
import { groupToMap } from '@lib/lists/group-by';
import { toNumber } from '@lib/numbers/parse-number';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { SiteDay } from '../site-day';

interface HourRow {
  hour: number;
  label: string;
  plannedIn: number;
  plannedOut: number;
  hauledIn: number;
  hauledOut: number;
}

const WHOLE = { precision: 0 };

/** Lists the planned and hauled tons for each hour of the site's day. */
export const HourlyTab = observer(function HourlyTab({ day }: { day: SiteDay }) {
  const zone = day.timeZoneId;
  const loads = [
    ...day.movements.map((movement) => ({
      at: movement.at ? new Date(movement.at) : null,
      column: day.isOutboundMovement(movement) ? ('plannedOut' as const) : ('plannedIn' as const),
      tons: toNumber(movement.quantity) ?? 0,
    })),
    ...day.tickets.flatMap((ticket) =>
      ticket.transactionAt
        ? {
            at: ticket.transactionAt,
            column: day.isOutboundTicket(ticket) ? ('hauledOut' as const) : ('hauledIn' as const),
            tons: ticket.tons,
          }
        : [],
    ),
  ];

  const rows = [
    ...groupToMap(loads, ({ at }) => (at ? inZone(at, zone).startOf('hour').toMillis() : Infinity)),
  ]
    .toSorted(([a], [b]) => a - b)
    .map(([hour, group]): HourRow => {
      const row = { plannedIn: 0, plannedOut: 0, hauledIn: 0, hauledOut: 0 };
      for (const { column, tons } of group) row[column] += tons;

      const label = hour === Infinity ? 'No time yet' : formatInZone(new Date(hour), 'h A', zone);
      return { ...row, hour, label };
    });

  const tons = (header: string, value: (row: HourRow) => number) =>
    ({ header, type: 'number', value, format: WHOLE, total: 'sum' }) as const;

  return (
    <DataTable<HourRow>
      title="Tons by Hour"
      isExportable
      rows={rows}
      rowKey={({ hour }) => String(hour)}
      emptyText="Nothing planned or hauled"
      columns={[
        { header: 'Hour', value: (row) => row.hour, cell: (row) => row.label },
        tons('Planned in', (row) => row.plannedIn),
        tons('Hauled in', (row) => row.hauledIn),
        tons('Planned out', (row) => row.plannedOut),
        tons('Hauled out', (row) => row.hauledOut),
      ]}
    />
  );
});
