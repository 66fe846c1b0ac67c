import { whyOutdated } from '@features/equipment/dispatching/why-outdated';
import type { Movement } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { Btn } from '@ui/buttons/btn';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';

/** Warns that a move no longer suits its plan. A move without a trip can get the machine that the plan has now. */
export const Outdated = observer(function Outdated({ movement }: { movement: Movement }) {
  const { openDialog } = useBoard();
  const reason = whyOutdated(movement);
  if (!reason) return null;

  const machineId = movement.isPlaced ? null : movement.inboundRequirement?.resourceId;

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
