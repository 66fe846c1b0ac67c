import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { SummaryQualityControlRequirement } from '@features/plans/summary/records/summary-materials';
import { Btn } from '@ui/buttons/btn';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';

export const REQUIREMENT = 'job-production-plan-material-type-quality-control-requirement';

interface Props {
  requirement: SummaryQualityControlRequirement;
  afterSave: () => void;
  onClose: () => void;
}

/** Edits a requirement's note, or removes the requirement. */
export const QualityControlRequirementNote = observer(function QualityControlRequirementNote({
  requirement,
  afterSave,
  onClose,
}: Props) {
  const [store, confirm] = [useService(Store), useService(Confirm)];
  const name = requirement.qualityControlClassificationName ?? 'Requirement';

  function finish() {
    afterSave();
    onClose();
  }

  const form = useForm({
    model: useFormValues({ note: requirement.note ?? '' }),
    isNew: false,
    submit: (values) => saveValues(requirement, editsOf(values, requirement)),
    afterSubmit: finish,
  });

  const destroyTask = useTask({ policy: 'drop' }, function* () {
    if (!(yield* confirm.ask({ title: `Remove ${name}?`, isDestructive: true }))) return;

    yield* tryDelete(yield* store.find(REQUIREMENT, requirement.id), { onSuccess: finish });
  });

  return (
    <FormDialog
      form={form}
      title={name}
      onClose={onClose}
      deletion={
        <Btn variant="ghost" icon="trash-alt" isPending={destroyTask.isRunning} onClick={destroyTask.start}>
          Remove
        </Btn>
      }
    >
      <TextArea {...form.field('note')} takesFocus />
    </FormDialog>
  );
});
