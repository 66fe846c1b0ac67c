import { useRoute } from '@core/router/use-route';
import { companyOf, companyOfMeeting } from '@features/management/companies/company';
import { ORGANIZATION_PAGES } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { MeetingPage } from '../page/meeting-page';
import { MeetingRoute } from './meeting.route';

export const MeetingView = observer(function MeetingView() {
  const route = useRoute(MeetingRoute);
  const meetings = `${ORGANIZATION_PAGES[companyOf(route).type].route}.meetings` as const;

  return (
    <RecordPage
      from={route.modelTask}
      title="Meeting"
      icon="meeting"
      header={(meeting) => ({
        title: meeting.subject || 'Untitled',
        subtitle: meeting.organization?.companyName,
        status: meeting.isSafetyMeeting && <Badge icon="shield">Safety meeting</Badge>,
        actions: (
          <>
            <BtnLinkTo to={`${meetings}.new`} query={{ sourceMeetingId: meeting.id }}>
              Duplicate
            </BtnLinkTo>
            {meeting.currentUserCanUpdate && (
              <BtnLinkTo to={`${meetings}.show.edit`} params={{ meeting_id: meeting.id }} icon="edit">
                Edit
              </BtnLinkTo>
            )}
          </>
        ),
      })}
    >
      {(meeting) => <MeetingPage meeting={meeting} host={companyOfMeeting(meeting, route)} />}
    </RecordPage>
  );
});
