import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { useUploadImage } from '@features/record-controls/attachments/use-upload-image';
import type { ReleaseNote } from '@records/content/release-note';
import { AlertBox } from '@ui/alerts/alert-box';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { CopyBtn } from '@ui/buttons/copy-btn';
import { DateInput } from '@ui/dates/date-input';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextInput } from '@ui/inputs/text-input';
import { MarkdownEditor } from '@ui/markdown-editor/markdown-editor';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { ReleaseNoteDraft } from './release-note-draft';
import { ReleaseNoteScopes, sensitiveScopesOf } from './release-note-scopes';
import { SuggestedHeadlines } from './suggested-headlines';

interface Props {
  note?: ReleaseNote;
  afterSave: (saved: ReleaseNote) => void;
}

export const ReleaseNoteForm = observer(function ReleaseNoteForm({ note, afterSave }: Props) {
  const scopes = useService(ReleaseNoteScopes);
  const navigate = useNavigate();

  const form = useForm({
    model: useViewState(ReleaseNoteDraft, { note }),
    submit: (draft) => draft.save(),
    afterSubmit: (_draft, saved) => afterSave(saved),
  });
  const { headline, description, scopes: chosen } = form.model;
  const sensitive = sensitiveScopesOf(chosen);

  return (
    <div className={cn('grid grid-cols-1 items-start gap-4', note && 'xl:grid-cols-[minmax(0,1fr)_21rem]')}>
      <Form
        form={form}
        onCancel={() => navigate(note ? '~release-notes.show' : '~release-notes')}
        secondaryActions={<CopyBtn text={`${headline ?? ''}\n\n${description ?? ''}`}>Copy</CopyBtn>}
        deletion={
          note && (
            <BtnLinkTo to="~release-notes.show.edit.destroy" variant="ghost" icon="trash-alt">
              Delete
            </BtnLinkTo>
          )
        }
      >
        <FormSection>
          <TextInput {...form.field('headline')} takesFocus={!note} />
          <MarkdownEditor {...form.field('description')} uploadImage={useUploadImage()} rows={12} />
        </FormSection>

        <FormSection title="Publication">
          <MultiSelect
            {...form.field('scopes', { label: 'Audience' })}
            {...loadingProps(scopes.metadata)}
            options={scopes.options}
          />
          {sensitive.length > 0 && (
            <AlertBox title="Read it once more with their eyes">
              {`This note goes to ${sensitive.join(', ')}.`}
            </AlertBox>
          )}
          <DateInput {...form.field('releasedOn')} isClearable />
          <Checkbox {...form.field('isPublished')} />
          <Checkbox {...form.field('excludeFromNotifications', { label: 'Publish without notifications' })} />
        </FormSection>
      </Form>

      {note && (
        <SuggestedHeadlines
          releaseNoteId={note.id}
          onTake={(taken) => {
            form.model.headline = taken;
          }}
        />
      )}
    </div>
  );
});
