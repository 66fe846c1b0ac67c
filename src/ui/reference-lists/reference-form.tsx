import { useService } from '@core/services/use-service';
import type { BaseModel } from '@data/records/base-model';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Form } from '@ui/forms/form';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { observer } from 'mobx-react-lite';
import { Fragment } from 'react';
import type { ReferenceList } from './reference-list';

interface Props {
  list: ReferenceList;
  record: BaseModel;
  isDialog?: boolean;
  afterSave: () => void;
  onCancel: () => void;
}

/** The form for a new or a saved record of a list. */
export const ReferenceForm = observer(function ReferenceForm(props: Props) {
  const { list, record, isDialog, afterSave, onCancel } = props;
  const flashMessages = useService(FlashMessages);
  const editable = list.fields.filter((field) => field.input !== undefined);

  const form = useForm({
    model: record as unknown as Record<string, unknown>,
    rules: () => Object.fromEntries(editable.map(({ name, rules }) => [name, rules])),
    *submit() {
      try {
        yield* record.save(list.query);
      } catch (failure) {
        if (list.failureMessages?.save) flashMessages.error(list.failureMessages.save);
        throw failure;
      }

      if (list.savedMessage) flashMessages.success(list.savedMessage);
    },
    afterSubmit: afterSave,
  });

  const inputs = editable.map((field, index) => {
    const isFirst = index === 0 && (isDialog || record.isNew);
    // For a select, false would also keep the focus out of its open list, and nobody could type there.
    const bound = { ...form.field(field.name, field), ...(isFirst && { takesFocus: true }) };

    return <Fragment key={field.name}>{field.input?.(bound, record)}</Fragment>;
  });

  return isDialog ? (
    <FormDialog form={form} title={`${record.isNew ? 'New' : 'Edit'} ${list.kind}`} onClose={onCancel}>
      {inputs}
    </FormDialog>
  ) : (
    <Form form={form} onCancel={onCancel}>
      <FormSection>{inputs}</FormSection>
    </Form>
  );
});
