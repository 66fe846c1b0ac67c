import { whyOutdated } from '@features/equipment/dispatching/why-outdated';
import type { Movement } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';

/**
 * Warns that a move no longer suits its plan, or that its machine will be away. A move without a trip can get the machine that the plan
 * has now.
 */
export const Outdated = observer(function Outdated({ movement }: { movement: Movement }) {
  const { openDialog, absences } = useBoard();
  const { inboundRequirement: need } = movement;
  const reason = whyOutdated(movement) ?? (need && movement.isAhead && absences.textOfMachine(need));
  if (!reason) return null;

  const machineId = movement.isPlaced ? null : need?.resourceId;

  return (
    <div data-tone="red" className="flex flex-wrap items-center gap-x-2 gap-y-1 font-medium text-tone-ink">
      <p className="wrap-anywhere">{reason}</p>
      {machineId && machineId !== movement.equipmentId && (
        <Btn size="xs" onClick={() => openDialog({ kind: 'edit-move', movement, machineId })}>
          Move That One
        </Btn>
      )}
    </div>
  );
});
