import { routeView } from '@core/router/route-view';
import { MovementTabs } from '@features/equipment/dispatching/movement-tabs';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { MovementTimeline } from '../movement-timeline';
import { TimelineRoute } from './timeline.route';

export const TimelineView = routeView(TimelineRoute, ({ route, screen }) => (
  <PageLayout
    title="Timeline"
    subtitle="Where each machine goes, and when"
    icon="equipment-movement"
    tabs={<MovementTabs />}
    toolbar={<ListFilters screen={screen} />}
  >
    <MovementTimeline
      of={{ broker: route.param('branch_id') }}
      startDate={screen.period.startOn}
      endDate={screen.period.endOn}
    />
  </PageLayout>
));
