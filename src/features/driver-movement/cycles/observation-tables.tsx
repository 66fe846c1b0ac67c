import { earliest, latest } from '@lib/dates/compare-dates';
import type { Zone } from '@lib/dates/zone';
import { groupToMap } from '@lib/lists/group-by';
import { uniq, uniqBy } from '@lib/lists/uniq';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { type Cycle, siteKeyOf, siteTypeOf } from './construct-cycles';
import { CyclesTable } from './cycles-table';
import { averageDrive, waitingAtSiteCycleSegments } from './lanes';

const MINUTES = { type: 'number', format: { precision: 0 } } as const;

const validOf = (cycles: readonly Cycle[]) => cycles.filter(({ isValid }) => isValid);

/** Lists how long trucks stayed at each site. It counts the cycles whose positions were recorded all the way. */
export const SiteWaitsTable = observer(function SiteWaitsTable({ cycles }: { cycles: readonly Cycle[] }) {
  const stays = validOf(cycles).flatMap((cycle) =>
    uniqBy([cycle.origin, cycle.destination], siteKeyOf).map((site) => ({ site, cycle })),
  );
  const sites = groupToMap(stays, ({ site }) => siteKeyOf(site));

  return (
    <DataTable
      title="Time at Sites"
      emptyText="No load was tracked all the way."
      rows={[...sites].map(([id, own]) => ({
        id,
        site: own[0].site,
        ...waitingAtSiteCycleSegments(
          own[0].site,
          own.map(({ cycle }) => cycle),
        ),
      }))}
      defaultSort={{ by: 'Total min', direction: 'descending' }}
      columns={[
        { header: 'Site', value: ({ site }) => site.name, className: 'min-w-32 whitespace-normal' },
        {
          header: 'Kind',
          value: ({ site }) => (siteTypeOf(site) === 'job-site' ? 'Job site' : 'Material site'),
          isWideOnly: true,
        },
        { header: 'Stays', type: 'number', value: (row) => row.cycles.length, isWideOnly: true },
        { header: 'Mean min', ...MINUTES, value: (row) => row.minutesMean },
        { header: 'Median min', ...MINUTES, value: (row) => row.minutesMedian, isWideOnly: true },
        { header: 'Total min', ...MINUTES, value: (row) => row.minutes },
      ]}
    />
  );
});

interface DriversTableProps {
  cycles: readonly Cycle[];
  timeZoneId: Zone;
  /** Whether the cycles are from several days. The table then leaves out times of day. */
  spansDays?: boolean;
}

/** Lists the drivers of each trucker. A driver's row unfolds to the cycles. */
export const DriversTable = observer(function DriversTable({
  cycles,
  timeZoneId,
  spansDays,
}: DriversTableProps) {
  const formatRange = useFormatRange();

  const groups = groupToMap(cycles, ({ shift }) => `${shift.trucker?.id ?? ''} ${shift.driver?.id ?? ''}`);
  const rows = [...groups].map(([id, own]) => {
    const valid = validOf(own);
    const shifts = spansDays ? [] : uniq(own.map(({ shift }) => shift));

    return {
      id,
      own,
      valid,
      loadedMinutes: averageDrive(valid, 'loadedDriveSegments')?.minutes,
      emptyMinutes: averageDrive(valid, 'unloadedDriveSegments')?.minutes,
      name: own[0].shift.driver?.name ?? 'No driver',
      trucker: own[0].shift.trucker?.companyName,
      startAt: earliest(shifts.map(({ timeCardStartAt }) => timeCardStartAt)),
      endAt: latest(shifts.map(({ timeCardEndAt }) => timeCardEndAt)),
    };
  });

  return (
    <DataTable
      title="Drivers"
      rows={rows}
      defaultSort={{ by: 'Trucker', direction: 'ascending' }}
      details={{
        labelOf: ({ name }) => name,
        render: ({ own }) => <CyclesTable cycles={own} timeZoneId={timeZoneId} showsDays={spansDays} />,
      }}
      columns={[
        { header: 'Driver', value: ({ name }) => name, className: 'min-w-32 whitespace-normal' },
        {
          header: 'Trucker',
          value: ({ trucker }) => trucker,
          className: 'min-w-32 whitespace-normal',
          isWideOnly: true,
        },
        {
          header: 'Time card',
          cell: ({ startAt, endAt }) => startAt && formatRange(startAt, endAt, { timeZone: timeZoneId }),
          hidden: rows.every(({ startAt }) => !startAt),
          isWideOnly: true,
        },
        { header: 'Loads', type: 'number', value: ({ own }) => own.length, total: 'sum' },
        {
          header: 'Tracked',
          type: 'number',
          value: ({ valid }) => valid.length,
          total: 'sum',
          isWideOnly: true,
        },
        {
          header: 'Loaded min',
          ...MINUTES,
          value: ({ loadedMinutes }) => loadedMinutes,
        },
        {
          header: 'Empty min',
          ...MINUTES,
          value: ({ emptyMinutes }) => emptyMinutes,
          isWideOnly: true,
        },
      ]}
    />
  );
});
