import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { isWeekend } from '@lib/dates/weekends';
import { groupToMap } from '@lib/lists/group-by';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { Table } from '@ui/tables/table';
import { HeaderCell, TableHeader } from '@ui/tables/table-parts';
import { cn } from '@ui/theme/cn';
import type { Tone } from '@ui/theme/tone';
import { observer } from 'mobx-react-lite';
import { Button } from 'react-aria-components';
import type { DemandRow, MonitoredRequirement } from './crew-demand';
import type { DayDemand } from './day-demand';

/** Red: too few people or machines. Yellow: the company has none of its own to spare. */
function toneOf(demand: DayDemand): Tone | undefined {
  if (demand.isOverRequested) return 'red';

  return demand.requested > 0 && (demand.isOverRequestedFromNonRented || demand.isAlmostCapacity)
    ? 'yellow'
    : undefined;
}

function describe({
  requested,
  available,
  assigned,
  assignedToRented,
  isOverRequested,
  hasUnavailabilities,
}: DayDemand): string {
  return [
    `${requested} requested of ${available}`,
    `${assigned} assigned${assignedToRented > 0 ? ` (${assignedToRented} rented)` : ''}`,
    isOverRequested && 'over-requested',
    hasUnavailabilities && 'some away',
  ]
    .filter(Boolean)
    .join(', ');
}

export const DemandTable = observer(function DemandTable({
  rows,
  days,
}: {
  rows: readonly DemandRow[];
  days: readonly Day[];
}) {
  return (
    <Table aria-label="Requirements by classification and day" size="sm">
      <TableHeader>
        <tr>
          <HeaderCell className="sticky left-0 z-1 min-w-36">Classification</HeaderCell>
          {days.map((day) => (
            <HeaderCell key={day} align="center" className="min-w-16 whitespace-nowrap">
              {formatDay(day, 'ddd')}
              <br />
              {formatDay(day, 'MMM D')}
            </HeaderCell>
          ))}
        </tr>
      </TableHeader>
      <tbody>
        {rows.map((row) => (
          <tr key={row.key} className="border-t">
            <th scope="row" className="sticky left-0 z-1 bg-surface px-gutter text-left font-medium">
              {row.name}
            </th>
            {row.days.map((demand) => (
              <td key={demand.day} className={cn('p-0.5', isWeekend(demand.day) && 'bg-canvas')}>
                <DayCell name={row.name} demand={demand} />
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </Table>
  );
});

function DayCell({ name, demand }: { name: string; demand: DemandRow['days'][number] }) {
  const { day, requested, available, hasUnavailabilities, requirements } = demand;
  const label = `${name}, ${formatDay(day, 'ddd, MMM D')}: ${describe(demand)}`;
  const look = cn(
    'flex min-h-9 w-full flex-col items-center justify-center rounded-control text-xs tabular-nums touch:min-h-11',
    toneOf(demand) ? 'bg-tone-soft font-medium text-tone-ink' : 'text-ink-muted',
  );
  const text = (
    <>
      {requested} / {available}
      {hasUnavailabilities && <span className="text-[0.6875rem] whitespace-nowrap">some away</span>}
    </>
  );

  if (requirements.length === 0)
    return (
      <div data-tone={toneOf(demand)} className={look} title={label}>
        {text}
      </div>
    );

  return (
    <PopoverPanel
      aria-label={label}
      trigger={
        <Button
          aria-label={label}
          data-tone={toneOf(demand)}
          className={cn(look, 'cursor-pointer hover:bg-hover')}
        >
          {text}
        </Button>
      }
    >
      <Plans label={label} requirements={requirements} />
    </PopoverPanel>
  );
}

function Plans({ label, requirements }: { label: string; requirements: readonly MonitoredRequirement[] }) {
  return (
    <div className="grid grid-cols-1 gap-2">
      <p className="font-medium wrap-anywhere">{label}</p>
      <ul className="grid grid-cols-1 gap-1">
        {[...groupToMap(requirements, (each) => each.jobProductionPlan?.id ?? '')].map(([id, ofPlan]) => (
          <li key={id} className="flex justify-between gap-4">
            <span className="min-w-0 wrap-anywhere">
              {ofPlan[0].jobProductionPlan?.jobName ?? 'Unnamed plan'}
            </span>
            <span className="whitespace-nowrap text-ink-muted">
              {ofPlan.filter(({ isAssigned }) => isAssigned).length} of {ofPlan.length} assigned
            </span>
          </li>
        ))}
      </ul>
    </div>
  );
}
