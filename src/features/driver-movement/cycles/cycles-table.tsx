import { formatInZone } from '@lib/dates/format-in-zone';
import type { Zone } from '@lib/dates/zone';
import { metersToMiles } from '@lib/units/distance';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { Cycle } from './construct-cycles';
import { driveOf, getSpeedInMilesPerHour } from './lanes';

const WHOLE = { type: 'number', format: { precision: 0 } } as const;

interface CyclesTableProps {
  cycles: readonly Cycle[];
  timeZoneId: Zone;
  showsDays?: boolean;
}

/** Lists single cycles, each from the arrival at the origin to the departure from the destination. */
export const CyclesTable = observer(function CyclesTable({
  cycles,
  timeZoneId,
  showsDays,
}: CyclesTableProps) {
  const formatDateTime = useFormatDateTime();
  const time = (at: Maybe<Date>) => formatDateTime(at, 'LT', { timeZone: timeZoneId });
  const loaded = (cycle: Cycle) => driveOf(cycle.loadedDriveSegments);

  return (
    <DataTable
      aria-label="Cycles"
      size="sm"
      rows={cycles}
      rowKey={({ transaction }) => transaction.id}
      columns={[
        {
          header: 'Day',
          hidden: !showsDays,
          cell: ({ transaction }) => formatInZone(transaction.transactionAt, 'MMM D', timeZoneId),
        },
        {
          header: 'Ticket',
          cell: ({ transaction, isValid }) => (
            <>
              {transaction.ticketNumber} {!isValid && <Badge tone="orange">Incomplete</Badge>}
            </>
          ),
        },
        { header: 'Arrived', cell: (cycle) => time(cycle.originSegments[0]?.startAt) },
        { header: 'Origin min', ...WHOLE, value: (cycle) => cycle.originMinutes },
        { header: 'Loaded min', ...WHOLE, value: (cycle) => loaded(cycle)?.minutes },
        {
          header: 'Miles',
          type: 'number',
          format: { precision: 1 },
          value: (cycle) => metersToMiles(loaded(cycle)?.meters),
        },
        { header: 'mph', ...WHOLE, value: (cycle) => getSpeedInMilesPerHour(loaded(cycle)) },
        { header: 'Destination min', ...WHOLE, value: (cycle) => cycle.destinationMinutes },
        { header: 'Left', cell: (cycle) => time(cycle.destinationSegments.at(-1)?.endAt) },
        { header: 'Empty min', ...WHOLE, value: (cycle) => driveOf(cycle.unloadedDriveSegments)?.minutes },
      ]}
    />
  );
});
