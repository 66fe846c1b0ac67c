import { useNavigate } from '@core/router/use-route';
import { useComputedTask } from '@core/views/use-computed-task';
import { sortByDescending } from '@lib/lists/sort-by';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import type { ShiftProps } from '../frame/shift';
import { FeedbackItem } from './feedback-item';
import { LoveFeedbackButton } from './love-feedback-button';

const SHOW = '~shifts.show.feedback.show';

/** A working shift's feedback, for its page. */
export const ShiftFeedbackCard = observer(function ShiftFeedbackCard({
  shift,
  canGive,
}: ShiftProps & { canGive: boolean }) {
  const navigate = useNavigate();

  const load = useComputedTask(shift.id, function* () {
    yield* shift.reloadHasManyTask.perform('shiftFeedbacks', ['reason', 'created-by']);
    return shift.shiftFeedbacks;
  });

  const given = load.value ? shift.shiftFeedbacks.filter(({ isNew }) => !isNew) : [];

  return (
    <Card
      title="Feedback"
      actions={
        canGive && (
          <>
            {load.value && shift.jobScheduleShift && (
              <LoveFeedbackButton
                shift={shift.jobScheduleShift}
                size="sm"
                onOpen={(id) => navigate(SHOW, { params: { feedback_id: id } })}
              />
            )}
            <BtnLinkTo to="~shifts.show.feedback.new" size="sm" icon="plus">
              Give Feedback
            </BtnLinkTo>
          </>
        )
      }
    >
      <LoadedList
        aria-label="Feedback"
        from={load}
        items={sortByDescending(given, 'createdAt')}
        empty={{ icon: 'star', title: 'No feedback yet' }}
      >
        {(feedback) => (
          <FeedbackItem feedback={feedback} link={{ to: SHOW, params: { feedback_id: feedback.id } }} />
        )}
      </LoadedList>
    </Card>
  );
});
