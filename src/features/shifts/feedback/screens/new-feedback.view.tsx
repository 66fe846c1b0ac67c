import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { ShiftFeedbackForm } from '../shift-feedback-form';
import { NewFeedbackRoute } from './new-feedback.route';

export const NewFeedbackView = routeView(NewFeedbackRoute, ({ route, modelTask }) => {
  const toShift = () => route.transitionTo('~shifts.show');

  return (
    <PageLayout title="Give Feedback" subtitle={modelTask.value?.driver?.name} icon="star" width="narrow">
      <Loaded
        from={modelTask}
        empty={{
          icon: 'star',
          title: 'No trucker has accepted this shift',
          description: 'Feedback can be given once one has.',
        }}
      >
        {(shift) => (
          <ShiftFeedbackForm tenderJobScheduleShiftId={shift.id} afterSave={toShift} afterCancel={toShift} />
        )}
      </Loaded>
    </PageLayout>
  );
});
