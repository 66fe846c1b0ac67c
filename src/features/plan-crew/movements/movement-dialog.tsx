import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { MovementLocations } from '@features/plans/machine-moves/movement-locations';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { EquipmentPicker } from '@features/record-controls/pickers/crew-pickers';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import {
  EquipmentMovementRequirementForm,
  type Movement,
  type MovementLocation,
  type MovementSource,
  type PlanNeed,
} from './equipment-movement-requirement-form';
import { MovementFields } from './movement-fields';
import { ServedRequirement } from './served-requirement';
import { stillUnmoved } from './still-unmoved';

interface Props extends MovementSource {
  afterSave?: (movements: Movement[]) => void;
  onClose: () => void;
}

/** Edits a movement, or makes a new one for each chosen machine. */
export const MovementDialog = observer(function MovementDialog({ afterSave, onClose, ...source }: Props) {
  const { app, branchTimeZoneId } = useService(NavHierarchy);
  const uploads = useUploads();
  const [model] = useState(() => new EquipmentMovementRequirementForm(app, source));

  const form = useForm({
    model,
    *submit(): Flow<Movement[]> {
      // Checks only the plan for which the dialog was opened. A plan that the user has picked as the destination may have a move
      // already.
      const { inboundRequirement, outboundRequirement } = source.initial ?? {};
      const need = inboundRequirement ?? outboundRequirement;
      const way = inboundRequirement ? 'inbound' : 'outbound';
      if (need && !model.saved && (yield* stillUnmoved(app, [need], way)).length === 0) return [];

      return yield* model.save(uploads);
    },
    afterSubmit(_values, saved) {
      afterSave?.(saved);
      onClose();
    },
  });

  const { inboundRequirement: awaitingNeed } = source.movement ? {} : (source.initial ?? {});
  const proposedDrop = useRef<MovementLocation | null>(null);
  /**
   * Proposes the place where the plan wants the machine. If the user moves that spot on the map below, the proposal follows. A place that
   * the user has chosen stays.
   */
  const proposeDrop = useTask({ policy: 'restartable' }, function* (need: PlanNeed): Flow {
    const place = yield* orIfFailed(new MovementLocations(app, model.brokerId).ofNeed(need), null);
    if (model.destination === proposedDrop.current) model.destination = proposedDrop.current = place;
  });
  useEffect(() => {
    if (awaitingNeed) form.waitFor(proposeDrop.perform(awaitingNeed));
  }, [awaitingNeed, awaitingNeed?.inboundLatitude, awaitingNeed?.inboundLongitude, form, proposeDrop]);

  const equipment = form.field('equipmentIds', { label: 'Equipment' });
  const served = model.inboundRequirement ?? model.outboundRequirement;

  return (
    <FormDialog
      form={form}
      title={model.isNew ? 'New Equipment Move' : 'Edit Equipment Move'}
      size="lg"
      onClose={onClose}
    >
      {model.isNew && !served ? (
        <EquipmentPicker {...equipment} isMultiple branchId={model.brokerId} />
      ) : (
        <EquipmentPicker
          {...equipment}
          branchId={model.brokerId}
          value={model.equipmentIds[0]}
          onChange={(id: string) => {
            model.chooseMachine(id);
            equipment.onChange([id]);
          }}
        />
      )}

      <MovementFields form={form} timeZoneId={branchTimeZoneId} />

      <CustomerPicker
        {...form.field('customerExplicitId', { label: 'Customer' })}
        branchId={model.brokerId}
        blankLabel={served ? "The plan's customer" : undefined}
        isClearable
      />
      {served && <ServedRequirement need={served} />}
      <AttachmentField uploads={uploads} />
    </FormDialog>
  );
});
