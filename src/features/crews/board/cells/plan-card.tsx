import { derived } from '@core/reactive/derived';
import { Link } from '@core/router/link';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { planLink } from '@features/plans/navigation/plan-link';
import { formatKey } from '@lib/labels/key-labels';
import { formatOwnJobSiteStart, formatStartTime } from '@records/plans/plan-start';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { isOpenAndOnHold } from '@records/plans/status/setback-of';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import { Icon } from '@ui/icons/icon';
import { Checkbox } from '@ui/inputs/checkbox';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import type { Cargo } from '../drops/board-drops';
import type { BoardRow } from '../rows/row-rules';
import { PlanCardMenu } from './plan-card-menu';
import { planColor } from './plan-colors';
import { PlanProgress } from './plan-progress';
import { PlannedChange } from './planned-change';

interface Props {
  plan: CrewPlan;
  row: BoardRow | null;
}

export const BoardPlanCard = observer(function BoardPlanCard({ plan, row }: Props) {
  const { drag, selection, objects, highlight } = useCrewBoard();
  const object = objects.of(plan);
  const { label } = plan;

  const isSelected = derived(() => selection.isSelected(plan));
  const isHighlighted = derived(() => highlight.place?.planId === plan.id);
  const jobSiteStart = formatOwnJobSiteStart(plan);
  const isHeld = isOpenAndOnHold(plan);

  return (
    <Draggable
      drag={drag}
      dragId={`plan-${plan.id}`}
      cargo={(): Cargo => ({ kind: 'plan', plan, row })}
      data-plan-id={plan.id}
      style={{ borderLeftColor: planColor(plan.colorHex), borderLeftWidth: 3 }}
      className={cn(
        'group/item relative scroll-my-20 rounded-control border bg-surface px-1.5 py-1 text-xs shadow-control hover:border-line-strong touch:pr-11',
        isSelected && 'ring-2 ring-accent',
        isHighlighted && 'animate-pulse ring-2 ring-accent',
        object.move.isDraft && 'border-dashed border-tone-line bg-tone-soft',
      )}
      data-tone={object.move.isDraft ? 'yellow' : undefined}
    >
      <div className="flex items-center gap-1">
        {selection.isSelecting && (
          <Checkbox
            label={`Select ${label}`}
            isLabelHidden
            className="shrink-0"
            value={isSelected}
            onChange={() => selection.toggle(plan)}
          />
        )}
        <span className="whitespace-nowrap tabular-nums">{formatStartTime(plan) || 'No time'}</span>
        {plan.isNightJob && <Icon name="moon" size="xs" label="Night" />}
        {/* On a touch screen, the buttons are in the place of the status. */}
        {isHeld && (
          <Icon name="pause" size="xs" tone="orange" label="On hold" className="hidden touch:inline-block" />
        )}
        <span className="ml-auto truncate text-ink-muted group-hover/item:invisible touch:hidden">
          {isHeld ? 'On hold' : formatKey(plan.status)}
        </span>
      </div>
      {jobSiteStart && <p>{jobSiteStart}</p>}
      <Link
        {...planLink(plan)}
        title={label}
        className={cn(
          'line-clamp-2 font-medium wrap-anywhere hover:underline',
          isCalledOff(plan) && 'text-ink-muted line-through',
        )}
      >
        {label}
      </Link>
      <PlanProgress {...{ object, row }} />
      <PlannedChange object={object} />

      <div className="absolute top-0.5 right-0.5 flex items-center rounded-control bg-inherit opacity-0 group-focus-within/item:opacity-100 group-hover/item:opacity-100 has-aria-expanded:opacity-100 touch:opacity-100">
        <DragHandle label={label} />
        <PlanCardMenu {...{ plan, row }} />
      </div>
    </Draggable>
  );
});
