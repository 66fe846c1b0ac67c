/*
 * Lays out plans as a grid of cards, each a drag source, a link to its plan and a holder of
 * actions. A card keeps no state of its own: selection, running moves, the carried cargo and
 * proposed days are read from the board context, and its controls write back there. The actions
 * menu is a separate observer that starts tasks directly or opens one of the board's dialogs.
 */
import { Link } from '@core/router/link';
import { HEX_PATTERN } from '@lib/colors/named-colors';
import { formatDay, formatTimeOfDay } from '@lib/dates/format-in-zone';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { CUSTOMER } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { Icon } from '@ui/icons/icon';
import { Checkbox } from '@ui/inputs/checkbox';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { IconForStatus } from '@ui/status/icon-for-status';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import { DragHandle } from '../dragging/drag-handle';
import { dragProps } from '../dragging/drag-props';
import { isMovable } from '../moves/plan-moves';
import type { BoardPlan } from '../records/schedule';
import { derived } from './derived';

/**
 * Typed as the literal route name; without "as const" it would widen to string. The edit link
 * below is built from it too.
 */
const PLAN_PAGE = `${CUSTOMER}.job-production-plans.show` as const;

/** Buttons that lie over a corner and show on hover or focus; always, under a finger. */
export const HOVER_ACTIONS =
  'absolute top-0.5 right-0.5 flex items-center rounded-control bg-inherit opacity-0 group-focus-within/item:opacity-100 group-hover/item:opacity-100 has-aria-expanded:opacity-100 touch:opacity-100';

/**
 * Serves both the show link and the edit link. The keys are the route's parameter names, so they
 * stay in snake case.
 */
const paramsOf = (plan: BoardPlan) => ({
  customer_id: plan.customerId ?? '',
  job_production_plan_id: plan.id,
});

/**
 * Dims while its plan is being moved or carried, and gains a row with a checkbox while a bulk move
 * proposes a day for it.
 */
const PlanCard = observer(function PlanCard({ plan }: { plan: BoardPlan }) {
  const { plans, moves, bulkMove, drag } = useBoard();
  const { label, colorHex, planner } = plan;

  const isSelected = derived(() => plans.isSelected(plan));
  const isMoving = derived(() => moves.isMoving(plan));
  // True only for a cargo of kind 'plan' that holds this very record. A cargo of another kind does
  // not dim the card through this check.
  const isCarried = derived(() => drag.cargo?.kind === 'plan' && drag.cargo.plan === plan);
  // Undefined for a plan that the bulk move proposes no day for, which leaves out the checkbox
  // row.
  const proposedDay = derived(() => bulkMove.proposedDays.get(plan));
  // The drag state decides what is carried, whereas a lineup's heading builds its own cargo. The
  // same function feeds both the card and its handle.
  const cargoOf = () => drag.cargoOf(plan);

  // Only a broker's board names the customer. Elsewhere, or when the customer has no name, the
  // details line shows the material types in its place.
  const customerName = plans.props.organizationModelName === 'broker' ? plan.customer?.companyName : '';
  // Rounded to whole tons, so 120.6 shows as 121. A plan with zero or no planned tons shows
  // nothing.
  const tons = plan.plannedTons ? `${formatNumber(Math.round(plan.plannedTons))} t` : '';
  const details = joinPresent([plan.jobNumber, customerName || plan.ultimateMaterialTypes.join(', ')], ' · ');

  // The colour is put into the inline style only after it matches the hex pattern; otherwise the
  // card keeps its plain border. The link is not draggable because browsers drag links by
  // themselves, which would compete with dragging the card. The checkbox for a proposed day is
  // ticked when the plan is not excluded, so unticking it excludes the plan, and it is locked
  // while the confirmed move runs.
  return (
    <li
      {...dragProps(drag, cargoOf)}
      data-plan-id={plan.id}
      aria-busy={isMoving}
      style={
        colorHex && HEX_PATTERN.test(colorHex) ? { borderLeftColor: colorHex, borderLeftWidth: 3 } : undefined
      }
      className={cn(
        'group/item relative min-w-0 cursor-grab rounded-control border bg-surface px-2 py-1.5 text-xs shadow-control',
        'transition-opacity hover:border-line-strong touch:pr-12',
        isSelected && 'ring-2 ring-accent',
        (isMoving || isCarried) && 'opacity-50',
      )}
    >
      <div className="flex items-center gap-1.5">
        {plans.isBulkChanging && (
          <Checkbox
            label={`Select ${label}`}
            isLabelHidden
            className="shrink-0"
            value={isSelected}
            onChange={() => plans.toggleSelected(plan)}
          />
        )}
        <Link
          to={PLAN_PAGE}
          params={paramsOf(plan)}
          title={label}
          draggable={false}
          className={cn(
            'line-clamp-2 text-[0.8125rem] font-medium wrap-anywhere hover:underline',
            isCalledOff(plan) && 'text-ink-muted line-through',
          )}
        >
          {label}
        </Link>
        {plan.isNightJob && <Icon name="moon" size="sm" label="Night" className="text-ink-muted" />}
      </div>

      <div className="mt-0.5 flex flex-wrap items-center gap-x-1 text-ink-muted tabular-nums">
        <IconForStatus status={plan.status} size="sm" />
        <span className="whitespace-nowrap">{formatTimeOfDay(plan.startTime) || 'No time'}</span>
        {plan.isOnHold && <Icon name="pause" size="sm" tone="yellow-dark" label="On hold" />}
        <span className="ml-auto whitespace-nowrap">{tons}</span>
      </div>

      <div className="flex gap-1 text-ink-muted">
        <span className="grow truncate" title={details}>
          {details}
        </span>
        {planner && <span title={planner.name ?? undefined}>{planner.initials}</span>}
      </div>

      {proposedDay && (
        <div className="mt-1 border-t pt-1 [&_label]:text-xs [&_label]:whitespace-nowrap [&_label]:leading-5">
          <Checkbox
            label={`To ${formatDay(proposedDay, 'ddd, MMM D')}`}
            value={!bulkMove.isExcluded(plan)}
            isDisabled={
              bulkMove.confirmMoveTask.isRunning ||
              bulkMove.excludedPlanJobNumbers.includes(plan.jobNumber ?? '')
            }
            onChange={() => bulkMove.toggleExcluded(plan)}
          />
        </div>
      )}

      <div className={HOVER_ACTIONS}>
        <DragHandle {...{ label, cargoOf }} day={plan.startOn ?? ''} planId={plan.id} />
        <Menu
          trigger={
            <Btn size="xs" variant="ghost" icon="ellipsis-h" aria-label={`Actions for ${label}`} tooltip="" />
          }
        >
          <PlanActions plan={plan} />
        </Menu>
      </div>
    </li>
  );
});

/**
 * An observer of its own, so a change in the lineups or in the selection renders these items again
 * without the whole card.
 */
const PlanActions = observer(function PlanActions({ plan }: { plan: BoardPlan }) {
  const { plans, lineups, openDialog } = useBoard();

  // Lineups on the plan's own day, of the same customer, that do not list the plan yet. If lineup
  // A lists plans 7 and 8 and lineup B lists 9, plan 7 is offered B only. A day without lineups
  // offers none.
  const otherLineups = (lineups.lineupsByDay.get(plan.startOn) ?? []).filter(
    (lineup) =>
      lineup.customerId === plan.customerId && !lineup.lineupJobProductionPlanPlanIds.includes(plan.id),
  );

  // Moving, changing the schedule and quick edit depend on the plan being movable. Copying,
  // placing on a lineup, selecting and the edit page stay open for the rest. Placing starts its
  // task at once, with no dialog in between.
  return (
    <>
      <MenuItem
        icon="arrow-right"
        isDisabled={!isMovable(plan)}
        onClick={() => openDialog({ kind: 'move-plan', plan })}
      >
        Move to…
      </MenuItem>
      <MenuItem
        icon="clock"
        isDisabled={!isMovable(plan)}
        onClick={() => openDialog({ kind: 'change-schedule', planId: plan.id })}
      >
        Change schedule…
      </MenuItem>
      <MenuItem icon="copy" onClick={() => openDialog({ kind: 'copy-plan', plan })}>
        Copy to days…
      </MenuItem>
      {otherLineups.map((lineup) => (
        <MenuItem
          key={lineup.id}
          icon="lineup"
          onClick={() => lineups.onDropLineupTask.start(lineup, [plan.id])}
        >
          {`Place on ${lineup.name || 'lineup'}`}
        </MenuItem>
      ))}
      <MenuItem icon="check-square" onClick={() => plans.toggleSelected(plan)}>
        {plans.isSelected(plan) ? 'Deselect' : 'Select'}
      </MenuItem>
      <MenuItem
        icon="sliders"
        isDisabled={!isMovable(plan)}
        onClick={() => openDialog({ kind: 'quick-edit', plan })}
      >
        Quick Edit…
      </MenuItem>
      <MenuItem icon="edit" link={{ to: `${PLAN_PAGE}.edit`, params: paramsOf(plan) }}>
        Edit
      </MenuItem>
    </>
  );
});

/**
 * Each column is at least 13rem wide, or the full width where there is less room. A 40rem list
 * gets three columns, since 3 × 13 plus two gaps of 0.25 is 39.5. With no plans the list has no
 * children and hides itself, so it takes up no space in its parent.
 */
export function PlanCards({ plans }: { plans: readonly BoardPlan[] }) {
  return (
    <ul className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,13rem),1fr))] gap-1 empty:hidden">
      {plans.map((plan) => (
        <PlanCard key={plan.id} plan={plan} />
      ))}
    </ul>
  );
}
