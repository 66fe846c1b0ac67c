import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { MaterialSiteRoute } from '@features/materials/sites/material-site.route';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { Schedule } from '../schedule';
import { ScheduleControls } from '../schedule-controls';
import { SiteScheduleRoute } from './schedule.route';

export const SiteScheduleView = routeView(SiteScheduleRoute, ({ screen }) => (
  <PageLayout
    title="Schedule"
    subtitle="What the plans need from this site, day by day"
    icon="calendar-days"
    width="full"
    toolbar={<ScheduleControls screen={screen} />}
  >
    <Loaded from={useRoute(MaterialSiteRoute).modelTask}>
      {(site) => (
        <Schedule
          // With the key, other days get a new schedule. Otherwise they would look free until they are loaded.
          key={`${screen.days.startOn} ${screen.days.endOn}`}
          {...screen.days}
          sites={[site]}
          isShowingSegments={screen.isShowingSegments}
          isShowingSummaryTables={screen.isShowingSummaryTables}
        />
      )}
    </Loaded>
  </PageLayout>
));
