import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { MovementTabs } from '@features/equipment/movement-board/movement-tabs';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { NeedsReport } from '../needs-report';
import { TripsReport } from '../trips-report';
import { MovementExportRoute } from './export.route';

export const MovementExportView = routeView(MovementExportRoute, ({ route, screen }) => {
  const { branch } = useService(NavHierarchy);
  const days = { brokerId: route.param('branch_id'), ...screen.period };

  return (
    <PageLayout
      title="Equipment Movement Export"
      subtitle={branch?.companyName}
      icon="file-download"
      width="full"
      tabs={<MovementTabs />}
      toolbar={<ListFilters screen={screen} />}
    >
      <NeedsReport {...days} />
      <TripsReport {...days} />
    </PageLayout>
  );
});
