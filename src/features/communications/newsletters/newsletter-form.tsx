import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import type { Company } from '@features/management/companies/company';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { useUploadImage } from '@features/record-controls/attachments/use-upload-image';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { Newsletter } from '@records/content/newsletter';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextInput } from '@ui/inputs/text-input';
import { MarkdownEditor } from '@ui/markdown-editor/markdown-editor';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { NewsletterAudiences } from './audiences';
import { NewsletterDraft } from './newsletter-draft';
import { PublicationCard } from './publication-card';

interface Props {
  newsletter?: Newsletter;
  author?: Company;
  afterSave?: (saved: Newsletter) => void;
}

const SAVED: Record<string, string> = {
  test: 'Test notification sent',
  publish: 'Newsletter published',
  schedule: 'Newsletter scheduled',
  unpublish: 'Newsletter unpublished',
};

export const NewsletterForm = observer(function NewsletterForm({ newsletter, author, afterSave }: Props) {
  const flashMessages = useService(FlashMessages);
  const audiences = useService(NewsletterAudiences);
  const navigate = useNavigate();
  const uploads = useUploads();

  const form = useForm({
    model: useViewState(NewsletterDraft, { newsletter, author }),
    *submit(draft, action) {
      const saving = draft.save(action);
      yield* uploads.attachOnceSaved(saving);

      return yield* saving;
    },
    afterSubmit(_draft, saved, action) {
      flashMessages.success(SAVED[action ?? ''] ?? 'Newsletter saved');
      afterSave?.(saved);
    },
  });
  const organizationType = newsletter ? newsletter.organizationModelName : author?.type;

  return (
    <div
      className={cn('grid grid-cols-1 items-start gap-4', newsletter && 'xl:grid-cols-[minmax(0,1fr)_21rem]')}
    >
      <Form
        form={form}
        onCancel={() => navigate('~newsletters')}
        secondaryActions={
          newsletter && (
            <SubmitButton
              form={form}
              action="test"
              variant="secondary"
              icon="envelope"
              submitLabel="Send Test"
            />
          )
        }
      >
        <FormSection>
          <TextInput
            {...form.field('summary', { blankAsNull: true })}
            takesFocus={!newsletter}
            hint="A short line for lists and notifications."
          />
          <MarkdownEditor {...form.field('body')} uploadImage={useUploadImage()} rows={12} />
          {!newsletter && <AttachmentField uploads={uploads} />}
        </FormSection>

        <FormSection title="Readers">
          <MultiSelect
            {...form.field('userScopes', { label: 'Audience' })}
            hint="Whoever belongs to one of these groups. At least one is needed to publish."
            {...loadingProps(audiences.metadata)}
            options={audiences.forOrganization(organizationType)}
          />
          <Checkbox {...form.field('notifyViaTxt', { label: 'Also notify by text message' })} />
          <Checkbox {...form.field('excludeFromNotifications', { label: 'Publish without notifications' })} />
          <Checkbox {...form.field('isPublic')} hint="Can be read without signing in." />
        </FormSection>
      </Form>

      {newsletter && (
        <div className="flex min-w-0 flex-col gap-4">
          <PublicationCard newsletter={newsletter} form={form} />
          <FileAttachments of={newsletter} />
        </div>
      )}
    </div>
  );
});
