import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { formatJobName } from '@lib/labels/job-labels';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { authorOf, type Feedback, useCanDeleteFeedback } from '../feedback-item';
import { Rating } from '../rating';
import { ShiftFeedbackForm } from '../shift-feedback-form';
import { FeedbackRoute } from './feedback.route';

export const FeedbackView = routeView(FeedbackRoute, ({ route, modelTask }) => {
  const { isAdmin, userId } = useService(SessionUser);
  const userCanDelete = useCanDeleteFeedback();
  const [isEditing, setIsEditing] = useState(false);

  function afterSave() {
    setIsEditing(false);
    modelTask.reload();
  }

  return (
    <RecordPage
      from={modelTask}
      title="Feedback"
      icon="star"
      width="narrow"
      header={(feedback) => ({
        title: feedback.reason?.name ?? 'Feedback',
        status: <Rating rating={feedback.rating} />,
        actions: !isEditing && (
          <>
            {userCanDelete && <DeleteBtn model={feedback} afterDestroy={route.onDestroyShiftFeedback} />}
            {!feedback.createdByBot && (isAdmin || feedback.createdById === userId) && (
              <Btn icon="edit" onClick={() => setIsEditing(true)}>
                Edit
              </Btn>
            )}
          </>
        ),
      })}
    >
      {(feedback) =>
        isEditing ? (
          <ShiftFeedbackForm id={feedback.id} afterSave={afterSave} afterCancel={() => setIsEditing(false)} />
        ) : (
          <FeedbackDetails feedback={feedback} />
        )
      }
    </RecordPage>
  );
});

const FeedbackDetails = observer(function FeedbackDetails({ feedback }: { feedback: Feedback }) {
  const formatWhen = useFormatWhen();
  const shift = feedback.tenderJobScheduleShift;
  const assignment = shift?.jobScheduleShift?.meta.accepted_shift_assignment;

  return (
    <>
      <Card title="Feedback">
        <CardRow label="About">{capitalize(feedback.reason?.kind)}</CardRow>
        <CardRow label="Note">{feedback.note}</CardRow>
        {feedback.correctiveAction && (
          <CardRow label="Corrective action">{feedback.correctiveAction}</CardRow>
        )}
        <CardRow label="Given">
          {joinPresent([formatWhen(feedback.createdAt), authorOf(feedback)], ' · ')}
        </CardRow>
      </Card>

      <Card title="Shift">
        <CardRow label="Start">{shift && formatWhen(shift.startAt, { timeZone: zoneOf(shift) })}</CardRow>
        <CardRow label="Job">
          {shift?.jobProductionPlan ? formatJobName(shift.jobProductionPlan) : shift?.job?.jobSite?.name}
        </CardRow>
        <CardRow label="Trucker">{assignment?.trucker_company_name}</CardRow>
        <CardRow label="Driver">{assignment?.driver_name}</CardRow>
        <CardRow label="Trailer">{assignment?.trailer_number}</CardRow>
      </Card>
    </>
  );
});
