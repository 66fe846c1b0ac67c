import type { Day } from '@lib/dates/day';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { timesOnDay } from '@records/crews/unavailability-days';
import { zoneOf } from '@records/zones/zone-of';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import type { Cargo } from '../drops/board-drops';
import type { BoardAbsence } from '../loads/board-absences';
import type { CrewRow } from '../rows/row-rules';

/** An absence on the board. The user can drag it to another day. */
export const AbsenceChip = observer(function AbsenceChip({
  period,
  row,
  day,
}: {
  period: BoardAbsence;
  row: CrewRow;
  day: Day;
}) {
  const { drag } = useCrewBoard();
  const formatInPlace = useFormatInPlace();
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
        {timesOnDay(period, day, zoneOf(row), formatInPlace)} · {name}
      </span>
      <DragHandle label={name} />
    </Draggable>
  );
});
