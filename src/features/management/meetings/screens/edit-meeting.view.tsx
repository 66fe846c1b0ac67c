import { useNavigate, useRoute } from '@core/router/use-route';
import { companyOfMeeting } from '@features/management/companies/company';
import { listOrHome } from '@session/guards/list-or-home';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { MeetingForm } from '../form/meeting-form';
import { MeetingRoute } from './meeting.route';

export const EditMeetingView = observer(function EditMeetingView() {
  const route = useRoute(MeetingRoute);
  const navigate = useNavigate();
  const show = ({ id }: { id: string }) => navigate('~meetings.show', { params: { meeting_id: id } });

  return (
    <RecordPage
      from={route.modelTask}
      title="Edit Meeting"
      icon="meeting"
      width="narrow"
      header={(meeting) => ({
        actions: meeting.currentUserCanUpdate && (
          <DeleteBtn
            model={meeting}
            afterDestroy={() => navigate(listOrHome(route, '~meetings'), { replace: true })}
          />
        ),
      })}
    >
      {(meeting) => (
        <MeetingForm
          host={companyOfMeeting(meeting, route)}
          meeting={meeting}
          afterSave={show}
          onCancel={() => show(meeting)}
        />
      )}
    </RecordPage>
  );
});
