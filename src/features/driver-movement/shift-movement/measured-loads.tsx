import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { Ticket } from '../chart/chart-props';
import { DriverMovementAnalysis } from '../ticket-analysis/driver-movement-analysis';
import {
  DriverMovementStatsGenerator,
  type TripStats,
} from '../ticket-analysis/driver-movement-stats-generator';
import type { ShiftMovement } from '../tracks/driver-movement-fetcher';
import { minutesOf } from '../tracks/track';

interface MeasuredLoadsProps {
  movement: ShiftMovement;
  tickets: readonly Ticket[];
}

function remarksOn(stats: TripStats | undefined): string {
  if (!stats) return '';

  const stopped = sumBy(stats.midTripWaitingFragments, minutesOf);
  const missing = sumBy(stats.missingDrivingFragments, minutesOf);

  return joinPresent(
    [
      stats.origin ? null : 'Not seen at the site',
      stopped > 0 ? `Stopped ${formatHoursMinutes(stopped)} on the way` : null,
      missing > 0 ? `${formatHoursMinutes(missing)} not recorded` : null,
    ],
    ', ',
  );
}

/** Lists a shift's tickets, with the minutes that the truck needed for each. */
export const MeasuredLoads = observer(function MeasuredLoads({ movement, tickets }: MeasuredLoadsProps) {
  const generator = useService(DriverMovementStatsGenerator);
  const formatDateTime = useFormatDateTime();

  const key = [
    movement.relativeLocationValues.length,
    ...tickets.map((each) => `${each.id} ${each.transactionAt?.getTime() ?? ''}`),
  ];
  const stats = useComputedTask(key, () =>
    generator.generateTask.perform({
      fromDriverMovement: movement,
      forMaterialTransaction: tickets,
    }),
  );
  const statsOf = (ticket: Ticket) =>
    stats.value?.find(({ materialTransaction }) => materialTransaction === ticket);

  return (
    <DataTable
      aria-label="Loads"
      size="sm"
      rows={tickets}
      details={{
        labelOf: (ticket) => joinPresent(['ticket', ticket.ticketNumber], ' '),
        render: (ticket) => <DriverMovementAnalysis materialTransaction={ticket} driverMovement={movement} />,
      }}
      columns={[
        { header: 'Ticket', value: (ticket) => ticket.ticketNumber },
        {
          header: 'Time',
          value: (ticket) => ticket.transactionAt,
          cell: (ticket) => formatDateTime(ticket.transactionAt, 'LT', { timeZone: zoneOf(ticket) }),
        },
        {
          header: 'Tons',
          type: 'number',
          format: { precision: 2 },
          value: (ticket) => ticket.tons,
          isWideOnly: true,
        },
        {
          header: 'Loading min',
          type: 'number',
          value: (ticket) => statsOf(ticket)?.origin?.durationMinutes,
          isWideOnly: true,
        },
        { header: 'Drive min', type: 'number', value: (ticket) => statsOf(ticket)?.actualTravelMinutes },
        {
          header: 'Unloading min',
          type: 'number',
          value: (ticket) => statsOf(ticket)?.destination?.durationMinutes,
          isWideOnly: true,
        },
        {
          header: 'Remarks',
          cell: (ticket) => remarksOn(statsOf(ticket)),
          className: 'min-w-32 whitespace-normal',
          isWideOnly: true,
        },
      ]}
    />
  );
});
