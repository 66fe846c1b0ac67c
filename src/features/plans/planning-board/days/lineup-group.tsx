/*
 * Draws one lineup of a day as a framed group: a draggable heading, with the cards of its plans
 * below. Two drop areas, the frame and the heading inside it, point at the same target and differ
 * only in which cargo they take. The drag state comes from the board context, so the group can
 * ring itself while the lineup is the zone aimed at.
 */
import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import type { Day } from '@lib/dates/day';
import { Btn } from '@ui/buttons/btn';
import { Icon } from '@ui/icons/icon';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import type { Cargo } from '../dragging/board-drag';
import { DragHandle } from '../dragging/drag-handle';
import { dragProps, dropProps } from '../dragging/drag-props';
import type { BoardPlan } from '../records/schedule';
import { derived } from './derived';
import { HOVER_ACTIONS, PlanCards } from './plan-cards';

interface Props {
  /**
   * The record itself, not its id: it serves as the drop zone and is compared by identity.
   */
  lineup: ListedLineup;
  day: Day;
  /**
   * The plans shown as cards here, which are also the ones that do not count as new when dropped.
   */
  plans: readonly BoardPlan[];
}

/**
 * The day's own plans join it wherever they are dropped on it. Those of another day are copied onto it at its
 * heading only, so that a drop among its cards still moves a plan to the day.
 */
export const LineupGroup = observer(function LineupGroup({ lineup, day, plans }: Props) {
  const { drag, lineups, openDialog } = useBoard();

  const label = lineup.name || 'Lineup';
  const target = { day, zone: lineup };
  const cargoOf = (): Cargo => ({ kind: 'lineup', lineup });
  // Compares records, so another lineup with the same name does not light up.
  const isTarget = derived(() => drag.target?.zone === lineup);
  // Refuses any lineup, and a plan that already has its card here. With plans A and B in the
  // group, dragging A gives false and dragging C gives true.
  const isNewToIt = (cargo: Cargo) =>
    cargo.kind !== 'lineup' && !(cargo.kind === 'plan' && plans.includes(cargo.plan));

  return (
    <fieldset
      aria-label={`Lineup ${label}`}
      {...dropProps(drag, target, (cargo) => isNewToIt(cargo) && drag.isFrom(day))}
      className={cn('min-w-0 rounded-lg border bg-sunken p-0.5', isTarget && 'ring-2 ring-accent')}
    >
      <div
        {...dragProps(drag, cargoOf)}
        {...dropProps(drag, target, isNewToIt)}
        className="group/item relative flex min-h-7 cursor-grab items-center gap-1.5 rounded-control bg-sunken px-1.5 text-xs font-medium text-ink-muted touch:min-h-12 touch:pr-12"
      >
        <Icon name={lineups.valuesOf(lineup).timeLabel === 'night' ? 'moon' : 'sun'} size="sm" />
        <span className="truncate" title={label}>
          {label}
        </span>

        <div className={HOVER_ACTIONS}>
          <DragHandle label={`lineup ${label}`} {...{ day, cargoOf }} />
          <Btn
            size="xs"
            variant="ghost"
            icon="copy"
            aria-label={`Copy lineup ${label}`}
            tooltip="Copy to days"
            onClick={() => openDialog({ kind: 'copy-lineup', lineup })}
          />
        </div>
      </div>

      <PlanCards plans={plans} />
    </fieldset>
  );
});
