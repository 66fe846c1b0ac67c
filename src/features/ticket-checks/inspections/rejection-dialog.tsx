import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { formatNumber } from '@lib/numbers/format-number';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { InspectionsManager } from './inspections-manager';
import { destroyInspection, type InspectedLoad } from './staged-work';

interface Props {
  load: InspectedLoad;
  onClose: () => void;
}

/** Rejects some or all of a load, or changes its rejection. */
export const RejectionDialog = observer(function RejectionDialog({ load, onClose }: Props) {
  const manager = useService(InspectionsManager);
  // The manager tells of a photo that fails, and the load lists it with a button to try again.
  const uploads = useUploads({ announceFailure: () => {} });
  const [model] = useState(() => manager.buildRejection(load));

  const form = useForm({
    model,
    submit: () => manager.reject(model, uploads),
    afterSubmit: onClose,
  });

  const removeTask = useTask({ policy: 'drop', captureErrors: true }, function* () {
    const inspection = model.inspectionForm.materialTransactionInspection;
    const question = {
      title: 'Remove this rejection?',
      message: 'The load then counts as not inspected.',
      confirmLabel: 'Remove',
      isDestructive: true,
    };
    if (!inspection || !(yield* manager.use(Confirm).ask(question))) return;

    yield* destroyInspection(inspection);
    manager.discardVerdict(load.id);
    onClose();
  });

  return (
    <FormDialog
      form={form}
      submitLabel="Save"
      title="Reject Tons"
      description={`The ticket is for ${formatNumber(load.tons, { precision: 2 })} tons.`}
      secondaryActions={
        model.materialTransactionInspectionRejection && (
          <Btn isPending={removeTask.isRunning} onClick={removeTask.start}>
            Remove Rejection
          </Btn>
        )
      }
      onClose={onClose}
    >
      <div className="grid grid-cols-2 items-start gap-4">
        <NumberInput
          {...form.field('quantity', { label: 'Tons rejected' })}
          onChange={model.setQuantity}
          takesFocus
        />
        <NumberInput
          label="Tons accepted"
          value={model.acceptedQuantity}
          onChange={model.setAcceptedQuantity}
          isDisabled={form.isSubmitting}
        />
      </div>
      <TextArea {...form.field('note', { label: 'Reason' })} />
      <AttachmentField uploads={uploads} label="Add Photo" />
      <ServerErrors errors={removeTask.serverErrors} />
    </FormDialog>
  );
});
