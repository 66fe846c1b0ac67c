import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import type { Maybe } from '@lib/values/presence';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';

interface Props {
  model: BaseModel & { note: Maybe<string> };
  onClose: () => void;
}

export const NoteDialog = observer(function NoteDialog({ model, onClose }: Props) {
  const form = useForm({
    model: useFormValues({ note: model.note ?? '' }),
    submit: (values) => saveValues(model, editsOf(values, model)),
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title="Edit Note" size="sm" onClose={onClose}>
      <TextArea {...form.field('note')} rows={3} />
    </FormDialog>
  );
});
