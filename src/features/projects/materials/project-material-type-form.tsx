import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { MaterialTypePicker } from '@features/record-controls/pickers/material-pickers';
import { FormDialog } from '@ui/forms/form-dialog';
import { SAVE_LABELS } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';

interface Props {
  projectId: string;
  /** After a save too. */
  onClose: () => void;
}

/** Adds a material to those that a project uses. */
export const ProjectMaterialTypeForm = observer(function ProjectMaterialTypeForm({
  projectId,
  onClose,
}: Props) {
  const store = useService(Store);

  const form = useForm({
    model: useFormValues<{ materialTypeId: string | null }>({ materialTypeId: null }),
    rules: ({ materialTypeId }) => ({
      materialTypeId: validates.inline(() => !!materialTypeId || 'Material Type must be present'),
    }),
    isNew: true,
    submit: (values) =>
      saveValues(store.create('project-material-type', { projectId }), values, {
        include: 'project,material-type,material-type.material-supplier',
      }),
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title="Add Material" {...SAVE_LABELS} onClose={onClose}>
      <MaterialTypePicker {...form.field('materialTypeId', { label: 'Material Type' })} />
    </FormDialog>
  );
});
