import { sumBy } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER } from '@session/navigation/perspectives';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { outOf } from '../boards/load-count';
import type { ScoreboardShift } from './records/shift-progress-scoreboard';
import type { Scoreboard } from './scoreboard';

/** Shows the hauled loads or tons and the expected ones: "12 / 20". Blank until the tickets are counted. */
function progress(
  board: Scoreboard,
  actual: 'acceptedLoads' | 'acceptedTons',
  expected: 'expectedMaterialTransactionCount' | 'expectedMaterialTransactionTons',
): Partial<Column<ScoreboardShift>> {
  return {
    type: 'number',
    className: 'whitespace-nowrap',
    value: (shift) => shift[actual],
    cell: (shift) => (board.hasCountedTickets(shift) ? outOf(shift[actual], shift[expected]) : null),
    total: (shifts) =>
      shifts.every((shift) => board.hasCountedTickets(shift))
        ? outOf(sumBy(shifts, actual), sumBy(shifts, expected))
        : null,
  };
}

const columnsOf = (board: Scoreboard): Column<ScoreboardShift>[] => [
  {
    key: 'startAt',
    header: 'Start',
    value: (shift) => shift.startAt,
    cell: (shift) => <Start shift={shift} />,
  },
  { key: 'plan', header: 'Plan', value: (shift) => shift.jobProductionPlan?.jobName, isWideOnly: true },
  {
    key: 'businessUnit',
    header: 'Business Unit',
    value: (shift) => shift.jobProductionPlan?.businessUnit?.companyName,
    isWideOnly: true,
  },
  {
    key: 'trucker',
    header: 'Trucker',
    value: (shift) => shift.acceptedTrucker?.companyName,
    isWideOnly: true,
  },
  {
    key: 'driver',
    header: 'Driver',
    value: (shift) => shift.acceptedDriver?.name,
    cell: (shift) => shift.acceptedDriver?.name ?? <span className="text-warning-ink">No driver</span>,
  },
  {
    key: 'loads',
    header: 'Accepted loads',
    ...progress(board, 'acceptedLoads', 'expectedMaterialTransactionCount'),
    isWideOnly: true,
  },
  { key: 'tons', header: 'Tons', ...progress(board, 'acceptedTons', 'expectedMaterialTransactionTons') },
  {
    key: 'timeCard',
    header: 'Time Card',
    value: (shift) => shift.timeCardStatus,
    cell: ({ timeCardStatus }) => timeCardStatus && <StatusBadge status={timeCardStatus} />,
  },
];

interface Props {
  board: Scoreboard;
  shifts: readonly ScoreboardShift[];
}

export const ScoreboardTable = observer(function ScoreboardTable({ board, shifts }: Props) {
  // Kept between draws. Otherwise each poll would redraw all rows.
  const columns = useMemo(() => columnsOf(board), [board]);

  return (
    <DataTable
      title={countOf(shifts.length, 'shift')}
      rows={shifts}
      columns={columns}
      sort={board.sort}
      onSort={board.toggleSort}
      isSortedByServer
    />
  );
});

const Start = observer(function Start({ shift }: { shift: ScoreboardShift }) {
  const formatDateTime = useFormatDateTime();
  const params = {
    trucker_id: shift.acceptedTruckerId ?? '',
    shift_id: shift.acceptedBrokerTenderJobScheduleShiftId ?? '',
  };

  return (
    <TextLink to={`${TRUCKER}.shifts.show`} params={params} className="whitespace-nowrap">
      {formatDateTime(shift.startAt, 'LT', { timeZone: zoneOf(shift) })}
    </TextLink>
  );
});
