import { useNavigate } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { observer } from 'mobx-react-lite';
import { useActionItemEditor } from './action-item-editor';
import { ActionItemFields } from './action-item-fields';

/** The form of the pages "new" and "edit". It then opens the item's page, or the list if there is no item. */
export const ActionItemForm = observer(function ActionItemForm({ item }: { item: RecordOf<'action-item'> }) {
  const navigate = useNavigate();
  const editor = useActionItemEditor(item, leave);

  function leave() {
    const link = item.id ? item.showLink : undefined;

    navigate(link?.to ?? '~action-items', link);
  }

  return (
    <Form form={editor.form} submitLabel={editor.form.isCreating ? 'Create' : 'Save'} onCancel={leave}>
      <FormSection>
        <ActionItemFields {...editor} />
      </FormSection>
    </Form>
  );
});
