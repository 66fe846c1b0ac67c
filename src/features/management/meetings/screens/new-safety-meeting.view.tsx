import { routeView } from '@core/router/route-view';
import { companyOf } from '@features/management/companies/company';
import { formatJobLabel } from '@lib/labels/job-labels';
import { expectedStartAt } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { RecordPage } from '@ui/page/record-page';
import { MeetingForm } from '../form/meeting-form';
import { NewSafetyMeetingRoute } from './new-safety-meeting.route';

export const NewSafetyMeetingView = routeView(NewSafetyMeetingRoute, ({ route, modelTask }) => (
  <RecordPage
    from={modelTask}
    title="Safety Meeting"
    icon="shield"
    width="narrow"
    header={(plan) => ({ subtitle: formatJobLabel(plan) })}
  >
    {(plan) => (
      <MeetingForm
        isSafetyMeeting
        host={companyOf(route)}
        safetyMeetingOf={plan}
        initial={{
          subject: `Safety meeting: ${formatJobLabel(plan)}`,
          startAt: expectedStartAt(plan),
          explicitTimeZoneId: zoneOf(plan),
        }}
        afterSave={(meeting) => route.show(meeting)}
        onCancel={() => route.transitionTo('~job-production-plans.show')}
      />
    )}
  </RecordPage>
));
