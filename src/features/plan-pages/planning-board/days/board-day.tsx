import { Link } from '@core/router/link';
import { planListLink } from '@features/plans/navigation/day-links';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { isWeekend } from '@lib/dates/weekends';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { Btn } from '@ui/buttons/btn';
import { Icon } from '@ui/icons/icon';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { useBoard } from '../board-context';
import { dropProps } from '../dragging/drag-props';
import { derived } from './derived';
import { LineupGroup } from './lineup-group';
import { PlanCards } from './plan-cards';

export const BoardDay = observer(function BoardDay({ day, isToday }: { day: Day; isToday: boolean }) {
  const { plans: board, moves, lineups, drag, openDialog } = useBoard();

  const plans = moves.plansByDay.get(day) ?? [];
  const groups = (lineups.lineupsByDay.get(day) ?? []).map((lineup) => {
    const ids = new Set(lineup.lineupJobProductionPlanPlanIds);
    return { lineup, plans: plans.filter(({ id }) => ids.has(id)) };
  });
  const placed = new Set(groups.flatMap((group) => group.plans));

  const tons = sumBy(
    plans.filter((plan) => !isCalledOff(plan)),
    'plannedTons',
  );
  const name = formatDay(day, 'dddd, MMM D');

  return (
    <section
      aria-label={name}
      data-date={day}
      {...dropProps(drag, { day, zone: 'day' })}
      className={cn(
        'group/day relative flex min-w-0 flex-col gap-1 px-1.5 pb-1.5 outline outline-line @4xl:min-h-36',
        isWeekend(day) ? 'bg-canvas' : 'bg-surface',
      )}
    >
      <div className="sticky top-title-bar z-1 flex min-h-9 items-center gap-1.5 bg-inherit pl-1 text-xs touch:min-h-11">
        <Link
          {...planListLink(day)}
          title="Show as list"
          draggable={false}
          className={cn(
            'font-semibold whitespace-nowrap hover:underline',
            isToday && '-ml-1 rounded-full bg-accent px-2 py-0.5 text-on-accent',
          )}
        >
          {formatDay(day, 'ddd, MMM D')}
        </Link>
        <span className="grow truncate text-ink-muted tabular-nums">
          {tons > 0 && `${formatNumber(Math.round(tons))} t`}
        </span>
        <Btn
          size="xs"
          variant="ghost"
          icon="plus"
          aria-label={`New lineup on ${name}`}
          tooltip="New lineup"
          className="absolute right-0 bg-inherit opacity-0 group-hover/day:opacity-100 focus:opacity-100 touch:opacity-100"
          onClick={() => openDialog({ kind: 'new-lineup', day })}
        />
      </div>

      {groups.map((group) => (
        <LineupGroup key={group.lineup.id} day={day} {...group} />
      ))}
      <PlanCards plans={plans.filter((plan) => !placed.has(plan))} />
      {plans.length === 0 && board.getPlansTask.isLoading && (
        <div className="h-16 animate-pulse rounded-control bg-sunken" />
      )}

      <DropHints day={day} />
    </section>
  );
});

const STRIPS = [
  ['copy', 'copy'],
  ['new-lineup', 'lineup'],
] as const;

/** Lies over the day while something is held above it, so that nothing shifts under the pointer. */
const DropHints = observer(function DropHints({ day }: { day: Day }) {
  const { drag } = useBoard();
  const top = useRef<HTMLDivElement>(null);
  const zone = derived(() => (drag.target?.day === day ? drag.target.zone : null));

  useEffect(() => {
    if (zone && drag.isByKeyboard) top.current?.scrollIntoView({ block: 'nearest' });
  }, [drag, zone]);

  if (!zone) return null;

  return (
    <div
      className={cn(
        'pointer-events-none absolute inset-0 z-10',
        zone === 'day' && 'bg-accent/8 ring-2 ring-accent ring-inset',
      )}
    >
      <div ref={top} className="sticky top-title-bar flex h-9 scroll-my-32 justify-end gap-0.5 p-1">
        {!drag.isByKeyboard &&
          drag.cargo?.kind !== 'lineup' &&
          STRIPS.map(([strip, icon]) => (
            <div
              key={strip}
              {...dropProps(drag, { day, zone: strip })}
              className={cn(
                'pointer-events-auto flex w-8 items-center justify-center rounded-control border border-dashed border-accent',
                zone === strip ? 'bg-accent text-on-accent' : 'bg-surface text-accent-ink',
              )}
            >
              <Icon name={icon} size="sm" />
            </div>
          ))}
      </div>
    </div>
  );
});
