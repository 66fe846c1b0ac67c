import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { type Company, ownedBy } from '@features/management/companies/company';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { useUploadImage } from '@features/record-controls/attachments/use-upload-image';
import { SessionUser } from '@session/user/session-user';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { MarkdownEditor } from '@ui/markdown-editor/markdown-editor';
import { observer } from 'mobx-react-lite';

type Issue = RecordOf<'open-door-issue'>;

type Props = { onDone: () => void } & (
  | { issue: Issue; company?: never }
  | { company: Company; issue?: never }
);

export const IssueForm = observer(function IssueForm({ issue, company, onDone }: Props) {
  const store = useService(Store);
  const { userId } = useService(SessionUser);
  const uploads = useUploads();

  const form = useForm({
    model: useFormValues({ description: issue?.description ?? '', status: issue?.status ?? 'reported' }),
    rules: () => ({ description: validates.presence({ message: 'Please fill out this field' }) }),
    isNew: !issue,
    submit(values) {
      const record = issue ?? store.create('open-door-issue', { reportedById: userId, ...ownedBy(company) });

      return uploads.attachOnceSaved(
        saveValues(record, editsOf(values, issue), { include: 'organization,reported-by' }),
      );
    },
    successMessage: 'Open door issue created',
    afterSubmit: onDone,
  });
  const isDraft = form.model.status === 'editing';

  return (
    <Form
      form={form}
      label="Open door issue"
      submitLabel={isDraft ? 'Save Draft' : issue ? 'Update' : 'Report'}
      onCancel={onDone}
    >
      <FormSection>
        <MarkdownEditor {...form.field('description')} uploadImage={useUploadImage()} />
        <AttachmentField uploads={uploads} />
        <Checkbox
          label="I am still writing this"
          hint="You can change or delete an issue until you report it."
          value={isDraft}
          onChange={() => form.field('status').onChange(isDraft ? 'reported' : 'editing')}
        />
      </FormSection>
    </Form>
  );
});
