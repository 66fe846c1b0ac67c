import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { MeetingForm } from '../form/meeting-form';
import { NewMeetingRoute } from './new-meeting.route';

export const NewMeetingView = routeView(NewMeetingRoute, ({ route, modelTask }) => (
  <PageLayout title="New Meeting" icon="meeting" width="narrow">
    <Loaded from={modelTask}>
      {(start) => (
        <MeetingForm
          key={start.source?.id}
          {...start}
          afterSave={({ id }) => route.transitionTo('~meetings.show', { params: { meeting_id: id } })}
          onCancel={() => route.transitionTo('~meetings')}
        />
      )}
    </Loaded>
  </PageLayout>
));
