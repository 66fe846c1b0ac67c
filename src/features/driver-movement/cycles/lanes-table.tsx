import { useService } from '@core/services/use-service';
import { formatDay } from '@lib/dates/format-in-zone';
import { type Zone, readersZone } from '@lib/dates/zone';
import { formatNumber, shownNumber } from '@lib/numbers/format-number';
import { metersToMiles } from '@lib/units/distance';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { Icon } from '@ui/icons/icon';
import { useMedia } from '@ui/layout/use-media';
import { NearRows } from '@ui/scrolling/near-rows';
import { Table } from '@ui/tables/table';
import { Cell, HeaderCell, Row, RowCell, TableHeader } from '@ui/tables/table-parts';
import { Description, DescriptionList } from '@ui/text/description-list';
import { OrBlank } from '@ui/text/or-blank';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useState, type ReactNode } from 'react';
import { CyclesTable } from './cycles-table';
import {
  averagesOf,
  CYCLE_GROUPING_KEYS,
  type CycleGroup,
  getSpeedInMilesPerHour,
  groupCycles,
} from './lanes';

const INDENT_REM = 1.125;

type Figures = ReturnType<typeof averagesOf> & CycleGroup;

const total = ({ loaded, unloaded }: Figures, key: 'meters' | 'minutes') =>
  (loaded?.[key] ?? 0) + (unloaded?.[key] ?? 0);

interface FigureColumn {
  header: string;
  value: (figures: Figures) => Maybe<number>;
  precision?: number;
  /** Whether a narrow screen shows this column at once. The other columns show there when the row is unfolded. */
  isKey?: boolean;
}

const COLUMNS: readonly FigureColumn[] = [
  { header: 'Tracked loads', value: ({ validCycles }) => validCycles.length, isKey: true },
  { header: 'Origin min', value: ({ originMinutes }) => originMinutes },
  { header: 'Loaded miles', value: ({ loaded }) => metersToMiles(loaded?.meters), precision: 1 },
  { header: 'Loaded min', value: ({ loaded }) => loaded?.minutes },
  { header: 'Loaded mph', value: ({ loaded }) => getSpeedInMilesPerHour(loaded) },
  { header: 'Destination min', value: ({ destinationMinutes }) => destinationMinutes },
  { header: 'Empty miles', value: ({ unloaded }) => metersToMiles(unloaded?.meters), precision: 1 },
  { header: 'Empty min', value: ({ unloaded }) => unloaded?.minutes },
  { header: 'Empty mph', value: ({ unloaded }) => getSpeedInMilesPerHour(unloaded) },
  { header: 'Driving miles', value: (figures) => metersToMiles(total(figures, 'meters')), precision: 1 },
  { header: 'Driving min', value: (figures) => total(figures, 'minutes'), isKey: true },
];

const figureIn = ({ value, precision }: FigureColumn, figures: Figures) =>
  formatNumber(value(figures), { precision });

const widthClass = (isKey: boolean | undefined) => cn(!isKey && 'not-print:max-md:hidden');

interface LanesTableProps {
  lanes: readonly CycleGroup[];
  timeZoneId: Zone;
}

/**
 * Shows the average cycle of each lane. A row unfolds by date, material, trucker and driver, and at last to the single cycles.
 */
export function LanesTable({ lanes, timeZoneId }: LanesTableProps) {
  return (
    <Table title="Lanes" isExportable>
      <TableHeader>
        <tr>
          <HeaderCell>Lane</HeaderCell>
          {COLUMNS.map(({ header, isKey }) => (
            <HeaderCell key={header} type="number" className={widthClass(isKey)}>
              {header}
            </HeaderCell>
          ))}
        </tr>
      </TableHeader>
      <tbody>
        <NearRows colSpan={COLUMNS.length + 1}>
          {lanes.map((lane) => (
            <GroupRows key={lane.key} group={lane} depth={0} timeZoneId={timeZoneId} />
          ))}
        </NearRows>
      </tbody>
    </Table>
  );
}

const GroupRows = observer(function RowsOfGroup(props: {
  group: CycleGroup;
  depth: number;
  timeZoneId: Zone;
}): ReactNode {
  const { group, depth, timeZoneId } = props;
  const deviceZone = readersZone(useService(Clock));
  const { isXs, isSm } = useMedia();
  const [isExpanded, setIsExpanded] = useState(false);

  const figures = { ...group, ...averagesOf(group) };
  const nextKey = CYCLE_GROUPING_KEYS[depth];
  const label =
    CYCLE_GROUPING_KEYS[depth - 1] === 'date' ? formatDay(group.label, 'ddd, MMM D') : group.label;

  return (
    <>
      <Row className={cn(depth === 0 && isExpanded && 'font-semibold')}>
        <Cell className="whitespace-normal md:min-w-72 print:min-w-72">
          <button
            type="button"
            aria-expanded={isExpanded}
            className="flex w-full cursor-pointer items-center gap-1.5 rounded-sm text-left wrap-anywhere touch:min-h-11"
            style={{ paddingLeft: `${depth * INDENT_REM}rem` }}
            onClick={() => setIsExpanded(!isExpanded)}
          >
            <Icon
              name="chevron-right"
              className={cn('text-ink-subtle transition-transform', isExpanded && 'rotate-90')}
            />
            {label || 'Not set'}
          </button>
        </Cell>
        {COLUMNS.map((column) => (
          <Cell
            key={column.header}
            type="number"
            value={shownNumber(column.value(figures), column)}
            className={widthClass(column.isKey)}
          >
            <OrBlank>{figureIn(column, figures)}</OrBlank>
          </Cell>
        ))}
      </Row>

      {isExpanded && (isXs || isSm) && (
        <RowCell colSpan={COLUMNS.length + 1} className="bg-sunken/60">
          <DescriptionList>
            {COLUMNS.filter(({ isKey }) => !isKey).map((column) => (
              <Description key={column.header} label={column.header}>
                {figureIn(column, figures)}
              </Description>
            ))}
          </DescriptionList>
        </RowCell>
      )}

      {isExpanded &&
        (nextKey ? (
          groupCycles(group.cycles, nextKey, deviceZone).map((part) => (
            <GroupRows key={part.key} group={part} depth={depth + 1} timeZoneId={timeZoneId} />
          ))
        ) : (
          <RowCell colSpan={COLUMNS.length + 1} className="bg-sunken">
            <CyclesTable cycles={group.cycles} timeZoneId={timeZoneId} />
          </RowCell>
        ))}
    </>
  );
});
