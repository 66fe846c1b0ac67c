import type { LinkTarget } from '@core/router/link-target';
import { useNavigate } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import { actionItemLinkBelow } from '@records/action-items/action-item-links';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { observer } from 'mobx-react-lite';
import { useActionItemEditor } from './action-item-editor';
import { ActionItemFields } from './action-item-fields';

interface Props {
  item: RecordOf<'action-item'>;
  /** Shows the saved item below another record, such as an incident. The link lacks only the item. */
  host?: LinkTarget;
}

/** The form of the pages "new" and "edit". It then opens the item's page, or the list if there is no item. */
export const ActionItemForm = observer(function ActionItemForm({ item, host }: Props) {
  const navigate = useNavigate();
  const open = (link?: LinkTarget) => navigate(link?.to ?? '~action-items', link);
  const editor = useActionItemEditor(item, () =>
    open(host ? actionItemLinkBelow(host, item) : item.showLink),
  );

  return (
    <Form
      form={editor.form}
      submitLabel={editor.form.isCreating ? 'Create' : 'Save'}
      onCancel={() => open(item.id ? item.showLink : host)}
    >
      <FormSection>
        <ActionItemFields {...editor} />
      </FormSection>
    </Form>
  );
});
