import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { planLink } from '@features/plans/navigation/plan-link';
import { PLAN_TRANSITIONS } from '@records/plans/status/plan-transitions';
import { Btn } from '@ui/buttons/btn';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import { isMovable } from '../drops/board-drops';
import { type BoardRow, isCrewRow } from '../rows/row-rules';

interface Props {
  plan: CrewPlan;
  row: BoardRow | null;
}

export function PlanCardMenu({ plan, row }: Props) {
  return (
    <Menu
      trigger={
        <Btn
          size="xs"
          variant="ghost"
          icon="ellipsis-h"
          aria-label={`Actions for ${plan.label}`}
          tooltip=""
        />
      }
    >
      <Items {...{ plan, row }} />
    </Menu>
  );
}

/** The menu of a plan's card. It has everything that a drag can do, and more. */
const Items = observer(function Items({ plan, row }: Props) {
  const { objects, selection, openDialog } = useCrewBoard();
  const object = objects.of(plan);
  const canMove = isMovable(plan) && !object.isWorking;

  return (
    <>
      <MenuItem icon="eye" onClick={() => openDialog({ kind: 'details', plan })}>
        Details
      </MenuItem>
      <MenuItem
        icon="arrow-right"
        isDisabled={!canMove}
        onClick={() => openDialog({ kind: 'move-plan', plan, row })}
      >
        Move…
      </MenuItem>
      <MenuItem icon="copy" onClick={() => openDialog({ kind: 'copy-plan', plan })}>
        Clone to Days…
      </MenuItem>
      <MenuItem icon="user-plus" onClick={() => openDialog({ kind: 'assign', plan })}>
        Assign…
      </MenuItem>
      {isCrewRow(row) && (
        <MenuItem icon="minus" isDisabled={!canMove} onClick={() => object.move.unassignTask.start(row)}>
          Unassign from This Row
        </MenuItem>
      )}
      <MenuItem icon="clock" isDisabled={!canMove} onClick={() => openDialog({ kind: 'reschedule', plan })}>
        Change Schedule…
      </MenuItem>
      <MenuItem icon="history" onClick={() => openDialog({ kind: 'schedule-changes', plan })}>
        Schedule Changes
      </MenuItem>
      <MenuItem icon="check-square" onClick={() => selection.toggle(plan)}>
        {selection.isSelected(plan) ? 'Deselect' : 'Select'}
      </MenuItem>
      <MenuItem icon="edit" link={planLink(plan, 'show.edit')}>
        Edit
      </MenuItem>
      {PLAN_TRANSITIONS.abandoned.from.some((status) => status === plan.status) && (
        <MenuItem icon="trash-alt" onClick={() => openDialog({ kind: 'abandon', plan })}>
          Abandon…
        </MenuItem>
      )}
    </>
  );
});
