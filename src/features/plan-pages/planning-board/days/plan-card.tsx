import { derived } from '@core/reactive/derived';
import { Link } from '@core/router/link';
import { planLink } from '@features/plans/navigation/plan-link';
import { HEX_PATTERN } from '@lib/colors/named-colors';
import { colorForStatus, isSettledStatus } from '@lib/colors/status-colors';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatKey } from '@lib/labels/key-labels';
import { joinPresent } from '@lib/text/join';
import { formatStartTime } from '@records/plans/plan-start';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import { Icon } from '@ui/icons/icon';
import { Checkbox } from '@ui/inputs/checkbox';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import type { BoardPlan } from '../records/schedule';
import { HoverActions } from './hover-actions';
import { PlanCardMenu } from './plan-card-menu';

interface Props {
  plan: BoardPlan;
}

export const PlanCard = observer(function PlanCard({ plan, dragId }: Props & { dragId: string }) {
  const { plans, drag, drops } = useBoard();
  const { label, colorHex } = plan;

  const isSelected = derived(() => plans.isSelected(plan));

  return (
    <Draggable
      {...{ drag, dragId }}
      cargo={() => drops.cargoOf(plan)}
      data-plan-id={plan.id}
      style={
        colorHex && HEX_PATTERN.test(colorHex) ? { borderLeftColor: colorHex, borderLeftWidth: 3 } : undefined
      }
      className={cn(
        'group/item relative h-full rounded-control border bg-surface px-2 py-1.5 text-xs shadow-control',
        'hover:border-line-strong touch:pr-12',
        isSelected && 'ring-2 ring-accent',
      )}
    >
      <div className="mb-0.5 flex items-center gap-1.5">
        {plans.isBulkChanging && (
          <Checkbox
            label={`Select ${label}`}
            isLabelHidden
            className="relative z-1 shrink-0"
            value={isSelected}
            onChange={() => plans.toggleSelected(plan)}
          />
        )}
        <Link
          {...planLink(plan)}
          title={label}
          className={cn(
            'cover-parent line-clamp-2 text-[0.8125rem] font-medium wrap-anywhere hover:underline',
            isCalledOff(plan) && 'text-ink-muted line-through',
          )}
        >
          {label}
        </Link>
      </div>

      <Facts plan={plan} />
      <ProposedDay plan={plan} />

      <HoverActions>
        <DragHandle label={label} />
        <PlanCardMenu {...{ plan, label }} />
      </HoverActions>
    </Draggable>
  );
});

const Facts = observer(function Facts({ plan }: Props) {
  const isBranch = useBoard().owner.organizationModelName === 'broker';
  const { status, planner, materialNames } = plan;
  const owner = isBranch ? plan.customer?.companyName : plan.project?.name;
  const job = joinPresent([plan.jobNumber, owner === plan.label ? null : owner], ' · ');

  return (
    <div className="text-ink-muted">
      <div className="flex flex-wrap items-center gap-x-1">
        <span className="whitespace-nowrap text-ink tabular-nums">{formatStartTime(plan) || 'No time'}</span>
        {plan.isNightJob && <Icon name="moon" size="xs" label="Night" />}
        {plan.isOnHold && <Icon name="pause" size="xs" tone="orange" label="On hold" />}
        <span
          data-tone={isSettledStatus(status) ? undefined : colorForStatus(status)}
          className="ml-auto font-medium data-tone:text-tone-ink"
        >
          {formatKey(status)}
        </span>
      </div>

      <div className="flex gap-1.5">
        <span className="grow truncate" title={materialNames}>
          {materialNames}
        </span>
        <span className="max-w-2/3 shrink-0 truncate tabular-nums">{plan.plannedQuantity}</span>
      </div>

      <div className="flex gap-1.5">
        <span className="grow truncate" title={job}>
          {job}
        </span>
        {planner && <span title={planner.name ?? undefined}>{planner.initials}</span>}
      </div>
    </div>
  );
});

/** The day to which "Move All" would move the plan. The user can untick it to leave the plan where it is. */
const ProposedDay = observer(function ProposedDay({ plan }: Props) {
  const { bulkMove } = useBoard();
  const day = derived(() => bulkMove.proposedDays.get(plan));
  if (!day) return null;

  return (
    <div className="relative z-1 mt-1 border-t pt-1 [&_label]:text-xs [&_label]:leading-5 [&_label]:whitespace-nowrap">
      <Checkbox
        label={`To ${formatDay(day, 'ddd, MMM D')}`}
        hint={plan.deliveredQuantity && `${plan.deliveredQuantity} delivered`}
        value={!bulkMove.isExcluded(plan)}
        isDisabled={
          bulkMove.confirmMoveTask.isRunning || bulkMove.excludedPlanJobNumbers.includes(plan.jobNumber ?? '')
        }
        onChange={() => bulkMove.toggleExcluded(plan)}
      />
    </div>
  );
});
