import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { saveAction } from '@data/persistence/save-action';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { fetchCommentsOn } from '@features/record-controls/comments/comments-on';
import { FlashMessages } from '@platform/flash/flash-messages';
import { followUp } from '@ui/forms/follow-up';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';

const DECISIONS = {
  approve: { type: 'incident-request-approval', label: 'Approve Request', done: 'Approval complete.' },
  reject: { type: 'incident-request-rejection', label: 'Reject Request', done: 'Rejection complete.' },
  cancel: { type: 'incident-request-cancellation', label: 'Cancel Request', done: 'Cancellation complete.' },
} as const;

export type Decision = keyof typeof DECISIONS;

type Request = RecordOf<'incident-request'>;

export const REQUEST_INCLUDES = ['tender-job-schedule-shift', 'assignee', 'created-by'];

/** Decides on a request. The server creates the incident of an approved one. This goes on if the user leaves the page. */
export function decide(request: Request, decision: Decision, comment?: string): Run<void> {
  const { type, done } = DECISIONS[decision];
  const store = request.use(Store);

  return toTheEnd(store, function* (): Flow {
    const action = store.create(type, { incidentRequest: request });
    const reload = () => request.reload({ include: REQUEST_INCLUDES });

    yield* saveAction(action, reload, comment ? { comment } : {});
    request.use(FlashMessages).success(done);
    yield* followUp(request, reload);
    // The server has added the comment to the request, so this loads it.
    if (comment) yield* followUp(request, () => fetchCommentsOn(request));
  });
}

interface Props {
  request: Request;
  decision: Decision;
  onClose: () => void;
}

export const DecisionDialog = observer(function DecisionDialog({ request, decision, onClose }: Props) {
  const { label } = DECISIONS[decision];
  const form = useForm({
    model: useFormValues({ comment: '' }),
    submit: ({ comment }) => decide(request, decision, comment),
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title={label} submitLabel={label} submittingLabel="Sending" onClose={onClose}>
      <TextArea {...form.field('comment')} hint="Optional" />
    </FormDialog>
  );
});
