import { routeView } from '@core/router/route-view';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { CrewSchedule } from '../crew-schedule';
import { CrewScheduleRoute } from './crew-schedule.route';

export const CrewScheduleView = routeView(CrewScheduleRoute, ({ route }) => (
  <PageLayout
    title="Crew Schedule"
    icon="crew"
    actions={
      <BtnLinkTo to="~unavailabilities" icon="calendar">
        Unavailabilities
      </BtnLinkTo>
    }
  >
    <CrewSchedule customerId={route.param('customer_id')} />
  </PageLayout>
));
