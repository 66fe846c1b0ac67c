import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import { useOpenToggle } from '@features/plans/lineups/use-open-toggle';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import { DropTarget } from '@ui/drag/drop-target';
import { Icon } from '@ui/icons/icon';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import type { Cargo } from '../drops/cargo';
import type { BoardPlan } from '../records/schedule';
import { HoverActions } from './hover-actions';
import { PlanCards } from './plan-cards';

interface Props {
  lineup: ListedLineup;
  plans: readonly BoardPlan[];
}

export const LineupGroup = observer(function LineupGroup({ lineup, plans }: Props) {
  const { screen, plans: board, bulkMove, drag, drops, lineups, openDialog } = useBoard();

  // During a search, a selection or a bulk move, the lineup stays open. Otherwise, a plan that the user does not see could move
  // along.
  const isHeldOpen = board.isBulkChanging || bulkMove.isMovingPlans || !!screen.jobNameOrNumber;
  const { isOpen, toggle } = useOpenToggle(isHeldOpen);

  const label = lineupLabel(lineup);
  const isNight = lineups.valuesOf(lineup).timeLabel === 'night';
  const customerName = lineups.customerNameOf(lineup);

  return (
    <DropTarget
      as="fieldset"
      aria-label={`Lineup ${label}`}
      drag={drag}
      offer={(cargo) => drops.onLineup(cargo, lineup)}
      showsWhenReady
      className="min-w-0 rounded-lg border border-line-strong bg-sunken p-0.5"
    >
      <DropTarget
        drag={drag}
        offer={(cargo) => drops.onLineupHeading(cargo, lineup)}
        className="rounded-control"
      >
        <Draggable
          drag={drag}
          dragId={`lineup-${lineup.id}`}
          cargo={(): Cargo => ({ kind: 'lineup', lineup })}
          className="group/item relative flex min-h-7 items-center gap-0.5 rounded-control bg-sunken py-0.5 pr-1.5 text-xs text-ink-muted touch:pr-12"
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
            <DragHandle label={`lineup ${label}`} />
            <Btn
              size="xs"
              variant="ghost"
              icon="copy"
              aria-label={`Copy lineup ${label}`}
              tooltip="Copy to days"
              onClick={() => openDialog({ kind: 'copy-lineup', lineup })}
            />
          </HoverActions>
        </Draggable>
      </DropTarget>

      {isOpen && <PlanCards plans={plans} />}
    </DropTarget>
  );
});
