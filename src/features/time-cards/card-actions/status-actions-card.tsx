import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { CommentEntry } from '@features/record-controls/comments/comment-entry';
import { useComments } from '@features/record-controls/comments/comments-poller';
import { DriverShiftTracking } from '@features/shell/location-tracking/tracking/driver-shift-tracking';
import { sortByDescending } from '@lib/lists/sort-by';
import { humanize, titleize } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { Form } from '@ui/forms/form';
import { type Step, finish } from '@ui/forms/step';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { StatusBadge } from '@ui/status/status-badge';
import { StatusChangeDisplay } from '@ui/status/status-change-display';
import { observer } from 'mobx-react-lite';

type Model = BaseModel & { status?: Maybe<string> };
type HistoryEntry = RecordOf<'status-change'>;

export interface RequestedStatus {
  newStatus: string;
  comment: string | null;
  /** The answer to the card's `optionLabel`. */
  isOptionChosen: boolean;
}

interface Props {
  model: Model;
  statusOptions: readonly string[];
  /** Makes the change, or fails with the reason. */
  changeStatus: (change: RequestedStatus) => Step;
  /** Left out where the host shows the history itself. */
  history?: readonly HistoryEntry[];
  /** For a model that keeps it in another field than `status`. */
  status?: Maybe<string>;
  title?: string;
  /** A check box that goes with the change of status: "Price missing rates at zero". */
  optionLabel?: string;
  /** Shows the comments, and offers to post the text as one, without changing the status. */
  isCommentable?: boolean;
  timeZoneId?: Maybe<string>;
}

const COMMENT = 'comment';

const VERBS: Record<string, string> = {
  submitted: 'Submit',
  unsubmitted: 'Unsubmit',
  approved: 'Approve',
  unapproved: 'Unapprove',
  rejected: 'Reject',
  offered: 'Offer',
  accepted: 'Accept',
  cancelled: 'Cancel',
  returned: 'Return',
};

const FORWARD = new Set(['submitted', 'approved', 'offered', 'accepted']);

/** A record's status and history, and a button for each status that it may move to. One comment serves them all. */
export const StatusActionsCard = observer(function StatusActionsCard(props: Props) {
  const { model, statusOptions, changeStatus, history, isCommentable = false, status = model.status } = props;
  const store = useService(Store);
  const sessionUser = useService(SessionUser);
  const tracking = useService(DriverShiftTracking);
  const type = model.recordSchema.resource;

  const form = useForm({
    model: useFormValues({ comment: '', isOptionChosen: false }),
    *submit(values, action): Flow {
      const comment = values.comment.trim() || null;

      if (action === COMMENT && comment) {
        yield* saveValues(
          store.create('comment', {
            commentableModelName: type,
            commentableId: model.id,
            createdById: sessionUser.userId,
            body: comment,
          }),
        );
      } else if (action && statusOptions.includes(action)) {
        yield* finish(changeStatus({ newStatus: action, comment, isOptionChosen: values.isOptionChosen }));

        // The driver's next shift may be under way already.
        if (
          sessionUser.isDriver &&
          (action === 'submitted' || (action === 'approved' && type === 'time-card'))
        )
          tracking.activateTrackingIfAnyActiveDrivingShiftsOrCrewAssignmentTask.start();
        if (model.isA('time-card') && !(yield* model.validations.validate())) return;
      } else return;

      values.comment = '';
      values.isOptionChosen = false;
    },
  });

  const buttons = (
    <div className="flex flex-wrap justify-end gap-2">
      {isCommentable && (
        <Btn
          variant="ghost"
          isDisabled={form.isSubmitting || !form.model.comment.trim()}
          onClick={() => form.submit(COMMENT)}
        >
          Add Comment
        </Btn>
      )}
      {statusOptions.map((option) => (
        <Btn
          key={option}
          variant={FORWARD.has(option) ? 'primary' : 'secondary'}
          isDisabled={form.isSubmitting}
          onClick={() => form.submit(option)}
        >
          {VERBS[option] ?? humanize(option)}
        </Btn>
      ))}
    </div>
  );

  return (
    <Card
      title={
        props.title ?? `${titleize(humanize(type.replace(/^(broker|customer)-tender$/, 'tender')))} Actions`
      }
      actions={<StatusBadge status={status} />}
    >
      {(statusOptions.length > 0 || isCommentable) && (
        <CardBody>
          <Form form={form} label="Change status" footer={buttons}>
            <TextArea {...form.field('comment')} />
            {props.optionLabel && (
              <Checkbox {...form.field('isOptionChosen', { label: props.optionLabel })} />
            )}
          </Form>
        </CardBody>
      )}
      {sortByDescending(history, 'changedAt').map((change) => (
        <CardBody key={change.id} className="wrap-anywhere">
          <StatusChangeDisplay statusChange={change} timeZoneId={props.timeZoneId ?? undefined} />
        </CardBody>
      ))}
      {isCommentable && <PlainComments on={model} timeZone={props.timeZoneId} />}
    </Card>
  );
});

const PlainComments = observer(function PlainComments({
  on: commentable,
  timeZone,
}: {
  on: Model;
  timeZone: Maybe<string>;
}) {
  const comments = useComments({ commentable });

  return (
    <>
      <ServerErrors errors={comments.errors} onRetry={comments.retry} className="m-gutter" />
      {comments.value.length > 0 && (
        <ul aria-label="Comments" className="divide-y border-t">
          {comments.value.map((comment) => (
            <CommentEntry key={comment.clientId} {...{ comment, timeZone }} />
          ))}
        </ul>
      )}
    </>
  );
});
