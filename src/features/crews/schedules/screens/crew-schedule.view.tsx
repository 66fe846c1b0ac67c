import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { CrewSchedule } from '../crew-schedule';

export const CrewScheduleView = routeView(Route, ({ route }) => (
  <PageLayout
    title="Crew Schedule"
    subtitle="Whom the days' plans ask for, and who is on each"
    icon="crew"
    actions={
      <BtnLinkTo to="~unavailabilities" icon="calendar">
        Time Off
      </BtnLinkTo>
    }
  >
    <CrewSchedule customerId={route.param('customer_id')} />
  </PageLayout>
));
