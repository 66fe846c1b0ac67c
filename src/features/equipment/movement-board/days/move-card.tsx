import { useService } from '@core/services/use-service';
import type { Movement } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import type { Cargo } from '../board';
import { useBoard } from '../board-context';
import { Outdated } from './outdated';

interface Props {
  movement: Movement;
  dragId: string;
}

/** A planned move that has no trip yet. */
export const MoveCard = observer(function MoveCard({ movement, dragId }: Props) {
  const { drag } = useBoard();
  const { timeZoneId: timeZone } = useService(NavHierarchy);
  const formatDateTime = useFormatDateTime();
  const label = formatEquipmentLabel(movement.equipment) || 'No equipment';
  const time = (at: Movement['originAtMin']) => formatDateTime(at, 'ddd LT', { timeZone });

  return (
    <Draggable
      drag={drag}
      dragId={dragId}
      cargo={(): Cargo => ({ kind: 'move', movement })}
      className="flex items-start gap-2 rounded-control border border-dashed border-line-strong bg-surface px-2.5 py-2 text-xs hover:border-ink-subtle"
    >
      <div className="grid min-w-0 grow grid-cols-1 gap-0.5 wrap-anywhere">
        <p className="text-[0.8125rem] font-medium">{label}</p>
        <p>{`${movement.origin?.name ?? 'Not set'} to ${movement.destination?.name ?? 'Not set'}`}</p>
        <p className="text-ink-muted">{`${time(movement.originAtMin)} to ${time(movement.destinationAtMax)}`}</p>
        {movement.note && <p className="text-ink-muted">{movement.note}</p>}
        <Outdated movement={movement} />
      </div>
      <div className="-mt-1 -mr-1.5 flex shrink-0 items-center">
        <DragHandle label={label} />
        <Menu
          trigger={
            <Btn size="xs" variant="ghost" icon="ellipsis-h" aria-label={`Actions for ${label}`} tooltip="" />
          }
        >
          <MoveItems movement={movement} label={label} />
        </Menu>
      </div>
    </Draggable>
  );
});

const MoveItems = observer(function MoveItems({
  movement,
  label,
}: Pick<Props, 'movement'> & { label: string }) {
  const { openDialog, deleteTask } = useBoard();

  return (
    <>
      <MenuItem icon="arrow-right" onClick={() => openDialog({ kind: 'place-move', movement })}>
        Place on Trip…
      </MenuItem>
      <MenuItem icon="edit" onClick={() => openDialog({ kind: 'edit-move', movement })}>
        Edit…
      </MenuItem>
      <MenuItem icon="comment" onClick={() => openDialog({ kind: 'note', movement })}>
        Note…
      </MenuItem>
      <MenuItem icon="copy" onClick={() => openDialog({ kind: 'copy-move', movement })}>
        Copy to Day…
      </MenuItem>
      <MenuItem
        icon="trash-alt"
        isDestructive
        onClick={() => deleteTask.start(movement, `Delete the move of ${label}?`)}
      >
        Delete
      </MenuItem>
    </>
  );
});
