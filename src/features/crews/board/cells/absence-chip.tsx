import { useService } from '@core/services/use-service';
import type { Day } from '@lib/dates/day';
import { timesOnDay } from '@records/crews/unavailability-days';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import type { Cargo } from '../drops/board-drops';
import type { BoardAbsence } from '../loads/board-absences';

/** An absence, which can be carried to another day. */
export const AbsenceChip = observer(function AbsenceChip({
  period,
  day,
}: {
  period: BoardAbsence;
  day: Day;
}) {
  const { drag } = useCrewBoard();
  const { timeZoneId } = useService(NavHierarchy);
  const name = period.description ?? 'Away';

  return (
    <Draggable
      drag={drag}
      dragId={`absence-${period.id}`}
      cargo={(): Cargo => ({ kind: 'absence', period })}
      data-tone="yellow"
      className="flex items-center rounded-control bg-tone-soft py-0.5 pl-1.5 text-xs text-tone-ink"
    >
      <span className="min-w-0 grow truncate" title={name}>
        {timesOnDay(period, day, timeZoneId)} · {name}
      </span>
      <DragHandle label={name} />
    </Draggable>
  );
});
