import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { capturedErrors } from '@core/tasks/captured-errors';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { FileAttachmentItem } from '@features/record-controls/attachments/file-attachment-item';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { SessionUser } from '@session/user/session-user';
import { Avatar } from '@ui/badges/avatar';
import { Badge } from '@ui/badges/badge';
import { ServerErrors } from '@ui/errors/server-errors';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { List } from '@ui/lists/list';
import { Confirm } from '@ui/overlays/confirm';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { Mentions } from '@ui/text/mentions';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { useMentionedNames } from './use-mentioned-names';

const DELETE_ERROR_SECONDS = 10;

interface Props {
  comment: RecordOf<'comment'>;
  /** The people who can be mentioned. Without them, the names are loaded from the server. */
  teamMemberNames?: readonly string[];
  /** The time zone of the comment's time. A history shows all its entries in one zone. */
  timeZone?: Zone;
  /** The name of the person to whom it was written. Give it if the list has the comments of several people's days. */
  addressee?: Maybe<string>;
  /** Names the record that the comment is about. Give it if the list has comments on several records. */
  subject?: ReactNode;
  onEdit?: () => void;
}

class CommentActions extends ViewState<Pick<Props, 'comment'>> {
  readonly liftGuardTask = task(this, { policy: 'drop', captureErrors: true }, function* (): Flow {
    yield* saveValues(this.props.comment, { isAdminOnly: false });
    this.use(FlashMessages).success('Admin guard lifted');
  });

  readonly deleteTask = task(
    this,
    { policy: 'restartable', captureErrors: { unsetAfterSeconds: DELETE_ERROR_SECONDS } },
    function* (): Flow {
      const question = { title: 'Delete this comment?', confirmLabel: 'Delete Comment', isDestructive: true };
      if (yield* this.use(Confirm).ask(question)) yield* this.props.comment.destroyRecord();
    },
  );
}

/** Shows a comment as a row of a list. Its author and administrators can edit and delete it. */
export const CommentEntry = observer(function CommentEntry(props: Props) {
  const { comment, teamMemberNames, timeZone, addressee, subject, onEdit } = props;
  const actions = useViewState(CommentActions, { comment });
  const { user, userId } = useService(SessionUser);
  const formatWhen = useFormatWhen();
  const names = useMentionedNames(comment.body ?? '', teamMemberNames);
  const [isEditing, setIsEditing] = useState(false);

  function edit() {
    setIsEditing(true);
    onEdit?.();
  }

  if (!comment.isVisible) return null;

  const author = comment.createdBy?.name ?? 'Someone';
  const tone = comment.isAdminOnly ? 'green' : comment.includeInRecap ? 'blue' : undefined;

  return (
    <li data-tone={tone} className={cn('flex gap-3 px-gutter py-3', tone && 'bg-tone-soft')}>
      <Avatar name={author} size="sm" />

      <div className="grid min-w-0 grow grid-cols-1 gap-1.5">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-0.5">
          <span className="font-medium">{author}</span>
          {addressee && <span>to {addressee}</span>}
          {subject}
          <span className="text-xs text-ink-muted">
            {formatWhen(comment.createdAt, { timeZone })}
            {comment.isEdited && ' · edited'}
          </span>
          {comment.isAdminOnly && (
            <Badge tone="green" icon="lock">
              Admin only
            </Badge>
          )}
          {comment.includeInRecap && <Badge tone="blue">In recap</Badge>}
        </div>

        {isEditing ? (
          <CommentEditor comment={comment} onDone={() => setIsEditing(false)} />
        ) : (
          // The browser must not translate a comment for its own author.
          <p
            translate={comment.createdById === userId ? 'no' : undefined}
            className="wrap-break-word whitespace-pre-wrap"
          >
            <Mentions text={comment.body} names={names} ownName={user?.name} />
          </p>
        )}

        <List aria-label="Attached files" size="xs" isInset className="max-w-md">
          {comment.fileAttachments.map((attachment) => (
            <FileAttachmentItem
              key={attachment.clientId}
              attachment={attachment}
              isReadOnly={!comment.isEditable}
              isBylineHidden
            />
          ))}
        </List>

        <ServerErrors errors={capturedErrors(actions).serverErrors} />
      </div>

      {comment.isEditable && !isEditing && (
        <div className="-mt-1 -mr-1.5 shrink-0">
          <Menu aria-label={`Actions for the comment by ${author}`}>
            <MenuItem icon="edit" onClick={edit}>
              Edit
            </MenuItem>
            {comment.isAdminOnly && (
              <MenuItem icon="unlock" onClick={actions.liftGuardTask.start}>
                Lift Admin Guard
              </MenuItem>
            )}
            <MenuItem
              icon="trash-alt"
              isDestructive
              isDisabled={comment.isSaving}
              onClick={actions.deleteTask.start}
            >
              Delete
            </MenuItem>
          </Menu>
        </div>
      )}
    </li>
  );
});

const CommentEditor = observer(function CommentEditor({
  comment,
  onDone,
}: Pick<Props, 'comment'> & { onDone: () => void }) {
  const form = useForm({
    model: useFormValues({ body: comment.body }),
    rules: () => ({ body: validates.presence() }),
    submit: (values) => saveValues(comment, editsOf(values, comment)),
    afterSubmit: onDone,
  });

  return (
    <Form form={form} label="Edit comment" className="gap-2" onCancel={onDone}>
      <TextArea {...form.field('body', { label: 'Comment' })} isLabelHidden takesFocus />
    </Form>
  );
});
