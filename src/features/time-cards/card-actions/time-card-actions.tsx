import { isRefusal } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { CommentEntry } from '@features/record-controls/comments/comment-entry';
import { useComments } from '@features/record-controls/comments/comments-poller';
import { DriverShiftTracking } from '@features/shell/location-tracking/tracking/driver-shift-tracking';
import { isStepForward, statusAction } from '@lib/labels/status-labels';
import { sortByDescending } from '@lib/lists/sort-by';
import { mayEditRatesOf } from '@records/rates/may-edit-rates-of';
import type { TimeCard } from '@records/time-cards/time-card';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { Card, CardBody } from '@ui/cards/card';
import { Form } from '@ui/forms/form';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { FailedPart } from '@ui/states/failed-part';
import { StatusBadge } from '@ui/status/status-badge';
import { StatusChangeDisplay } from '@ui/status/status-change-display';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { type BilledCard, expectBilledAsShown } from './billed-as-shown';
import { changeTimeCardStatus, statusOptionsOf } from './change-time-card-status';

const COMMENT = 'comment';

interface Props {
  timeCard: TimeCard;
  /** The copy of the card in which the user reads the hours, if the page shows them from a copy. It may be older than the card. */
  shownCard?: BilledCard;
  /** Reloads the card's data on the page. It is also called after a refusal, because a colleague may have changed the card. */
  reload?: () => void;
  afterChange?: () => void;
}

/**
 * Shows a card's status, history and comments, with a button for each status that it can get. The text field serves all buttons.
 */
export const TimeCardActions = observer(function TimeCardActions({
  timeCard,
  shownCard,
  reload,
  afterChange,
}: Props) {
  const store = useService(Store);
  const sessionUser = useService(SessionUser);
  const tracking = useService(DriverShiftTracking);

  const statusOptions = statusOptionsOf(timeCard);
  const branch = useComputedTask(timeCard.id, () => timeCard.load('broker'));
  const mayAddRates =
    statusOptions.includes('approved') &&
    timeCard.isUserBranchMember &&
    branch.value !== undefined &&
    mayEditRatesOf(branch.value, sessionUser);

  const [refusedStatus, setRefusedStatus] = useState<string>();

  const form = useForm({
    model: useFormValues({ comment: '', createZeroPpuMissingRates: false }),
    *submit(values, action): Flow {
      const comment = values.comment.trim() || null;

      if (action === COMMENT && comment) {
        yield* saveValues(
          store.create('comment', {
            commentableModelName: 'time-card',
            commentableId: timeCard.id,
            createdById: sessionUser.userId,
            body: comment,
          }),
        );
      } else if (action && statusOptions.includes(action)) {
        const { createZeroPpuMissingRates } = values;
        const rates = action === 'approved' ? { createZeroPpuMissingRates } : {};
        try {
          if (action === 'approved') yield* expectBilledAsShown(timeCard, shownCard ?? timeCard);
          yield* changeTimeCardStatus(timeCard, { newStatus: action, comment, ...rates });
        } catch (failure) {
          setRefusedStatus(action);
          if (isRefusal(failure)) reload?.();
          throw failure;
        }
        reload?.();

        // The driver's next shift may be under way already. Or the driver has taken the card back, and hauls on.
        if (sessionUser.isDriver)
          tracking.activateTrackingIfAnyActiveDrivingShiftsOrCrewAssignmentTask.start();
        if (!(yield* timeCard.validations.validate())) return;
      } else return;

      values.comment = '';
      values.createZeroPpuMissingRates = false;
      if (action !== COMMENT) afterChange?.();
    },
  });

  // The server refused the change because a colleague had made it already. So its message goes, unless the user has typed a
  // comment.
  const isSettled = timeCard.status === refusedStatus && !form.model.comment.trim();
  useEffect(() => {
    if (isSettled) form.serverErrors = [];
  }, [form, isSettled]);

  const buttons = (
    <div className="flex flex-wrap justify-end gap-2">
      <SubmitButton
        form={form}
        action={COMMENT}
        variant="ghost"
        isDisabled={!form.model.comment.trim()}
        submitLabel="Add Comment"
      />
      {statusOptions.map((status) => (
        <SubmitButton
          key={status}
          form={form}
          action={status}
          variant={isStepForward(status) ? 'primary' : 'secondary'}
          submitLabel={statusAction(status)}
        />
      ))}
    </div>
  );

  return (
    <Card title="Time Card Actions" actions={<StatusBadge status={timeCard.status} />}>
      <CardBody>
        <Form form={form} label="Change status" footer={buttons}>
          <TextArea {...form.field('comment')} />
          {mayAddRates && (
            <Checkbox
              {...form.field('createZeroPpuMissingRates', {
                label: 'On approval, add missing rates at zero',
              })}
            />
          )}
        </Form>
      </CardBody>
      {sortByDescending(timeCard.timeCardStatusChanges, 'changedAt').map((change) => (
        <CardBody key={change.id} className="wrap-anywhere">
          <StatusChangeDisplay statusChange={change} timeZoneId={zoneOf(timeCard)} />
        </CardBody>
      ))}
      <Comments timeCard={timeCard} />
    </Card>
  );
});

const Comments = observer(function Comments({ timeCard }: Pick<Props, 'timeCard'>) {
  const comments = useComments({ commentable: timeCard });

  return (
    <>
      <FailedPart from={comments} className="m-gutter" />
      {comments.value.length > 0 && (
        <ul aria-label="Comments" className="divide-y border-t">
          {comments.value.map((comment) => (
            <CommentEntry key={comment.clientId} comment={comment} timeZone={zoneOf(timeCard)} />
          ))}
        </ul>
      )}
    </>
  );
});
