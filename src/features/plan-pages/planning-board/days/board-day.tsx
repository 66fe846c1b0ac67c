import { Link } from '@core/router/link';
import { planListLink } from '@features/plans/navigation/day-links';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { isWeekend } from '@lib/dates/weekends';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { Btn } from '@ui/buttons/btn';
import { DropTarget } from '@ui/drag/drop-target';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import { LineupGroup } from './lineup-group';
import { PlanCards } from './plan-cards';

const CAPTION = 'mt-1.5 pl-1 text-xs font-medium text-ink-muted';

export const BoardDay = observer(function BoardDay({ day, isToday }: { day: Day; isToday: boolean }) {
  const { plans: board, moves, lineups, drag, drops, openDialog } = useBoard();

  const plans = moves.plansByDay.get(day) ?? [];
  const groups = (lineups.lineupsByDay.get(day) ?? []).map((lineup) => {
    const ids = new Set(lineup.lineupJobProductionPlanPlanIds);
    return { lineup, plans: plans.filter(({ id }) => ids.has(id)) };
  });
  const placed = new Set(groups.flatMap((group) => group.plans));
  const ofNightBefore = plans.filter((plan) => !placed.has(plan) && lineups.isOfNightBefore(plan));
  const unplaced = plans.filter((plan) => !placed.has(plan) && !ofNightBefore.includes(plan));

  const tons = sumBy(
    plans.filter((plan) => !isCalledOff(plan)),
    'plannedTons',
  );
  const name = formatDay(day, 'dddd, MMM D');

  return (
    <DropTarget
      as="section"
      aria-label={name}
      data-date={day}
      drag={drag}
      offer={(cargo) => drops.onDay(cargo, day)}
      className={cn(
        'group/day flex min-w-0 flex-col gap-1 px-1.5 pb-1.5 outline outline-line @4xl:min-h-36 touch:@max-7xl:min-h-0',
        isWeekend(day) ? 'bg-canvas' : 'bg-surface',
      )}
    >
      <div className="sticky top-title-bar z-10 flex min-h-9 flex-wrap items-center gap-x-1.5 bg-inherit py-1 pl-1 text-xs touch:py-0">
        <Link
          {...planListLink(day)}
          title="Show as list"
          className={cn(
            'py-0.5 font-semibold whitespace-nowrap hover:underline',
            isToday && '-ml-1 rounded-full bg-accent px-2 text-on-accent',
          )}
        >
          {formatDay(day, 'ddd, MMM D')}
        </Link>
        {/* In narrow columns, every day's total takes a second line, so that the cards of all days begin at the same height. */}
        <span className="min-h-4 grow whitespace-nowrap text-ink-muted tabular-nums @4xl:@max-6xl:basis-[calc(100%-3.25rem)] touch:basis-auto">
          {tons > 0 && formatQuantityIn('ton', Math.round(tons))}
        </span>
        <div className="absolute right-0 flex bg-inherit opacity-0 group-hover/day:opacity-100 focus-within:opacity-100 touch:static touch:opacity-100">
          <Btn
            size="xs"
            variant="ghost"
            icon="plus"
            aria-label={`New plan on ${name}`}
            tooltip="New plan"
            onClick={() => openDialog({ kind: 'new-plan', day })}
          />
          <Btn
            size="xs"
            variant="ghost"
            icon="lineup"
            aria-label={`New lineup on ${name}`}
            tooltip="New lineup"
            onClick={() => openDialog({ kind: 'new-lineup', day })}
          />
        </div>
      </div>

      {groups.map((group) => (
        <LineupGroup key={group.lineup.id} {...group} />
      ))}
      {ofNightBefore.length > 0 && (
        <>
          <p className={CAPTION}>On a lineup of the night before</p>
          <PlanCards plans={ofNightBefore} />
        </>
      )}
      {groups.length + ofNightBefore.length > 0 && unplaced.length > 0 && (
        <p className={CAPTION}>On no lineup</p>
      )}
      <PlanCards plans={unplaced} />
      {plans.length === 0 && board.getPlansTask.isLoading && (
        <div className="h-16 animate-pulse rounded-control bg-sunken" />
      )}
    </DropTarget>
  );
});
