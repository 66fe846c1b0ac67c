import { routeView } from '@core/router/route-view';
import { formatDay } from '@lib/dates/format-in-zone';
import { PageLayout } from '@ui/page/page-layout';
import { DriverDaysCostSummary } from '../driver-days-cost-summary';
import { DayCostsRoute } from './day-costs.route';

export const DayCostsView = routeView(DayCostsRoute, ({ route, screen }) => (
  <PageLayout title="Cost of the Day" subtitle={formatDay(screen.day, 'dddd, MMMM D')} icon="driver-day">
    <DriverDaysCostSummary
      truckerId={route.param('trucker_id')}
      day={screen.day}
      onChangeDate={screen.chooseDay}
    />
  </PageLayout>
));
