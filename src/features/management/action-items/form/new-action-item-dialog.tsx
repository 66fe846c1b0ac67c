import type { RecordOf } from '@core/store/record-types';
import { FormDialog } from '@ui/forms/form-dialog';
import { observer } from 'mobx-react-lite';
import type { NamedOrganization } from '../responsible-organization';
import { useActionItemEditor } from './action-item-editor';
import { ActionItemFields } from './action-item-fields';

interface Props {
  /** Create it with `useNewRecord`. Set its responsible organization, and the record that it comes from. */
  item: RecordOf<'action-item'>;
  /** The organizations to choose from, with the responsible one. Empty if there is no choice. */
  organizations?: readonly NamedOrganization[];
  afterSave: () => void;
  onClose: () => void;
}

/** Adds an action item without leaving the page of the incident, meeting or project that it comes from. */
export const NewActionItemDialog = observer(function NewActionItemDialog({
  item,
  organizations,
  afterSave,
  onClose,
}: Props) {
  const editor = useActionItemEditor(item, afterSave);

  return (
    <FormDialog form={editor.form} title="New Action Item" size="lg" onClose={onClose}>
      <ActionItemFields {...editor} organizations={organizations} />
    </FormDialog>
  );
});
