import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import { useOpenToggle } from '@features/plans/lineups/use-open-toggle';
import type { Day } from '@lib/dates/day';
import { countOf } from '@lib/text/pluralize';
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
import { HoverActions } from './hover-actions';
import { PlanCards } from './plan-cards';

interface Props {
  lineup: ListedLineup;
  day: Day;
  plans: readonly BoardPlan[];
}

/**
 * The day's own plans join it wherever they are dropped on it. Those of another day are copied onto it at its
 * heading only, so that a drop among its cards still moves a plan to the day.
 */
export const LineupGroup = observer(function LineupGroup({ lineup, day, plans }: Props) {
  const { plans: board, bulkMove, drag, lineups, openDialog } = useBoard();

  // No card may hide while it is searched for, or could be selected or moved along unseen.
  const isHeldOpen = board.isBulkChanging || bulkMove.isMovingPlans || !!board.props.screen.jobNameOrNumber;
  const { isOpen, toggle } = useOpenToggle(isHeldOpen);

  const label = lineupLabel(lineup);
  const isNight = lineups.valuesOf(lineup).timeLabel === 'night';
  const customerName = lineups.customerNameOf(lineup);

  const target = { day, zone: lineup };
  const cargoOf = (): Cargo => ({ kind: 'lineup', lineup });
  const isTarget = derived(() => drag.target?.zone === lineup);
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
        className="group/item relative flex min-h-7 cursor-grab items-center gap-0.5 rounded-control bg-sunken py-0.5 pr-1.5 text-xs text-ink-muted touch:pr-12"
      >
        <Btn
          size="xs"
          variant="ghost"
          icon={isOpen ? 'chevron-down' : 'chevron-right'}
          aria-label={`Plans of lineup ${label}`}
          aria-expanded={isOpen}
          tooltip=""
          isDisabled={isHeldOpen}
          className="shrink-0 aria-expanded:bg-transparent"
          onClick={toggle}
        />

        <div className="min-w-0 grow">
          <p className="truncate font-medium text-ink" title={label}>
            {label}
          </p>
          {customerName && <p className="truncate">{customerName}</p>}
          {!isOpen && <p>{countOf(plans.length, 'plan')}</p>}
        </div>
        <Icon name={isNight ? 'moon' : 'sun'} size="sm" label={isNight ? 'Night' : 'Day'} />

        <HoverActions>
          <DragHandle label={`lineup ${label}`} {...{ day, cargoOf }} />
          <Btn
            size="xs"
            variant="ghost"
            icon="copy"
            aria-label={`Copy lineup ${label}`}
            tooltip="Copy to days"
            onClick={() => openDialog({ kind: 'copy-lineup', lineup })}
          />
        </HoverActions>
      </div>

      {isOpen && <PlanCards plans={plans} />}
    </fieldset>
  );
});
