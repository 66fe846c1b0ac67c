import { assign } from '@core/reactive/assign';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { FileDropArea } from '@features/record-controls/attachments/file-drop-area';
import { FileUpload } from '@features/record-controls/attachments/file-upload';
import { UploadList } from '@features/record-controls/attachments/upload-list';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { COMMENT_SAVE_INCLUDES } from '@records/comments/comment';
import { SessionUser } from '@session/user/session-user';
import { Form } from '@ui/forms/form';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { pasteFiles } from '@ui/markdown-editor/paste-files';
import { observer } from 'mobx-react-lite';

const BLANK = { body: '', isAdminOnly: false, includeInRecap: false };

export interface CommentFormProps {
  on: BaseModel;
  /** Offers "Include in recap", for a plan. */
  offersRecap?: boolean;
  /** Keeps the comment out of the driver's messages. */
  doNotNotify?: boolean;
  /** Gets the text whenever the user changes it. */
  onWrite?: (text: string) => void;
  afterSave?: (comment: RecordOf<'comment'>) => void;
}

export const CommentForm = observer(function CommentForm(props: CommentFormProps) {
  const { on: commentable, offersRecap, doNotNotify = false, onWrite, afterSave } = props;
  const store = useService(Store);
  const { isAdmin, userId } = useService(SessionUser);
  const uploads = useUploads();

  const form = useForm({
    model: useFormValues({ ...BLANK }),
    rules: () => ({ body: validates.presence() }),
    isNew: true,

    *submit(values): Flow<RecordOf<'comment'>> {
      const comment = store.create('comment', { createdById: userId, doNotNotify });
      comment.pointAt('commentable', commentable);

      const saving = saveValues(comment, values, { include: COMMENT_SAVE_INCLUDES });
      yield* uploads.attachOnceSaved(saving);
      return comment;
    },

    afterSubmit(values, comment) {
      assign(values, BLANK);
      afterSave?.(comment);
    },
  });

  const footer = (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
      <FileUpload size="sm" isDisabled={form.isSubmitting} onFiles={uploads.add}>
        Attach
      </FileUpload>
      {offersRecap && <Checkbox {...form.field('includeInRecap', { label: 'Include in recap' })} />}
      {isAdmin && <Checkbox {...form.field('isAdminOnly')} />}
      <span className="ml-auto">
        <SubmitButton form={form} size="sm" submitLabel="Add Comment" submittingLabel="Adding" />
      </span>
    </div>
  );

  return (
    <FileDropArea onFiles={uploads.add}>
      <Form form={form} label="New comment" className="gap-2" footer={footer}>
        <TextArea
          {...form.field('body', { label: 'Comment' })}
          isLabelHidden
          rows={2}
          placeholder="Write a comment. Use @ to mention someone."
          input={{
            onPaste: pasteFiles(uploads.add),
            onInput: ({ currentTarget }) => onWrite?.(currentTarget.value),
          }}
        />
        <UploadList uploads={uploads} isInset />
      </Form>
    </FileDropArea>
  );
});
