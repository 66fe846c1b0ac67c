import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { UserPicker } from '@features/record-controls/pickers/people-pickers';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { DateInput } from '@ui/dates/date-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { dueState } from './due-state';
import { type ActionItem, TrackerChanges } from './tracker-changes';

type UpdateRequest = RecordOf<'action-item-tracker-update-request'>;

const LOOKS = {
  overdue: { tone: 'red', icon: 'exclamation-circle' },
  soon: { tone: 'orange', icon: 'clock' },
  later: { tone: 'grey', icon: 'circle' },
  none: { tone: 'grey', icon: 'circle' },
} as const;

interface Props {
  item: ActionItem;
}

/** Lists the questions about an item that have no answer yet. */
export const UpdateRequests = observer(function UpdateRequests({ item }: Props) {
  const formatWhen = useFormatWhen();
  const today = useService(DateTimeFormatter).readersToday();
  const [edited, setEdited] = useState<UpdateRequest | 'new'>();
  const requests = item.tracker?.updateRequests ?? [];
  const waiting = requests.filter(({ isNew, isFulfilled }) => !isNew && !isFulfilled);

  return (
    <div className="grid grid-cols-1 justify-items-start gap-2">
      {waiting.map((request) => (
        <div key={request.id} className="flex flex-wrap items-center gap-2">
          <Badge {...LOOKS[dueState(request.dueOn, today)]}>
            {request.requestedFrom?.name}, by {formatWhen(request.dueOn)}
          </Badge>
          <span className="wrap-anywhere">{request.requestNote}</span>
          <Btn size="sm" onClick={() => setEdited(request)}>
            Answer
          </Btn>
          <DeleteBtn model={request} size="sm" />
        </div>
      ))}
      <Btn size="sm" icon="plus" onClick={() => setEdited('new')}>
        Request an Update
      </Btn>
      {edited && (
        <RequestDialog
          item={item}
          request={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(undefined)}
        />
      )}
    </div>
  );
});

const RequestDialog = observer(function RequestDialog({
  item,
  request,
  onClose,
}: Props & { request?: UpdateRequest; onClose: () => void }) {
  const store = useService(Store);
  const { updateTask } = useService(TrackerChanges);
  const { userId } = useService(SessionUser);

  const form = useForm({
    model: useFormValues({
      requestedFromId: request ? request.requestedFromId : item.tracker?.devAssigneeId,
      dueOn: request?.dueOn,
      requestNote: request?.requestNote,
      updateNote: request?.updateNote,
      postAsComment: false,
      isAdminOnly: false,
    }),
    isNew: !request,
    rules: () => ({ requestedFromId: validates.presence(), dueOn: validates.presence() }),
    *submit(values): Flow {
      const { updateNote, postAsComment, isAdminOnly } = values;
      // Sends only what the user has changed. Otherwise, a corrected question would overwrite an answer that has just arrived.
      const edits = editsOf(values, request);
      delete edits.postAsComment;
      delete edits.isAdminOnly;

      // An item that is not tracked yet gets its tracker with the first question.
      const isTracked = item.tracker?.isNew === false;
      const actionItemTracker = isTracked ? item.tracker : yield* updateTask.perform(item, {});

      yield* saveValues(
        request ??
          store.create('action-item-tracker-update-request', { actionItemTracker, requestedById: userId }),
        edits,
        { include: 'requested-by,requested-from,action-item-tracker' },
      );

      if (postAsComment && updateNote) {
        const comment = store.create('comment', { commentable: item });
        yield* saveValues(comment, { body: updateNote, isAdminOnly });
      }
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title="Update Request" onClose={onClose}>
      <UserPicker {...form.field('requestedFromId', { label: 'Requested from' })} />
      <DateInput {...form.field('dueOn', { label: 'Due' })} tense="future" />
      <TextArea {...form.field('requestNote', { label: 'Question' })} />
      {request && (
        <>
          <TextArea {...form.field('updateNote', { label: 'Update' })} />
          <Checkbox {...form.field('postAsComment', { label: 'Post the update as a comment' })} />
          {form.model.postAsComment && (
            <Checkbox {...form.field('isAdminOnly', { label: 'For administrators only' })} />
          )}
        </>
      )}
    </FormDialog>
  );
});
