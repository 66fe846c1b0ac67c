import { shownList } from '@features/plans/crew-clashes/shown-list';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { isWeekend } from '@lib/dates/weekends';
import { joinPresent } from '@lib/text/join';
import { Btn } from '@ui/buttons/btn';
import { DropTarget } from '@ui/drag/drop-target';
import { Icon } from '@ui/icons/icon';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import { type BoardRow, isCrewRow } from '../rows/row-rules';
import { AbsenceChip } from './absence-chip';
import { BoardPlanCard } from './plan-card';

const FIRST_UNASSIGNED = 4;

interface Props {
  /** Null for the row of plans that belong to no other row. */
  row: BoardRow | null;
  day: Day;
  column: number;
}

/** A cell of the board. It redraws only when its own plans or absences change. */
export const BoardCell = observer(function BoardCell({ row, day, column }: Props) {
  const { drag, drops, cells, absences, openDialog } = useCrewBoard();
  const plans = shownList(() => (row ? cells.plansIn(row, day) : cells.unassignedOn(day)));
  const crew = isCrewRow(row) ? row : null;
  const periods = shownList(() => (crew ? absences.onDay(crew, day) : []));
  const shown = row || cells.isShowingAllUnassigned ? plans : plans.slice(0, FIRST_UNASSIGNED);
  const leaving = shownList(() => (row ? cells.draftedFrom(row, day) : []));
  const name = joinPresent([row ? row.title : 'Unassigned', formatDay(day, 'ddd, MMM D')], ', ');

  return (
    <DropTarget
      as="fieldset"
      aria-label={name}
      data-date={day}
      drag={drag}
      offer={(cargo) => drops.onCell(cargo, row, day)}
      style={{ gridColumnStart: column }}
      className={cn('group/cell min-w-0 border-l p-1', isWeekend(day) && 'bg-canvas')}
    >
      <div className="flex flex-col gap-1">
        {crew && periods.map((period) => <AbsenceChip key={period.id} {...{ period, day }} row={crew} />)}
        {leaving.map((plan) => (
          <p
            key={plan.id}
            className="truncate rounded-control border border-dashed px-1.5 py-1 text-xs text-ink-muted"
          >
            {plan.label} leaves
          </p>
        ))}
        {shown.map((plan) => (
          <BoardPlanCard key={plan.id} {...{ plan, row }} />
        ))}
        {shown.length < plans.length && (
          <Btn size="xs" variant="ghost" onClick={() => (cells.isShowingAllUnassigned = true)}>
            {plans.length - shown.length} More
          </Btn>
        )}
      </div>
      <button
        type="button"
        aria-label={`New plan: ${name}`}
        className="absolute right-1 bottom-1 flex size-6 cursor-pointer items-center justify-center rounded-control bg-raised text-ink-muted opacity-0 shadow-control group-hover/cell:opacity-100 focus-visible:opacity-100"
        onClick={() => openDialog({ kind: 'new-plan', day, row })}
      >
        <Icon name="plus" size="sm" />
      </button>
    </DropTarget>
  );
});
