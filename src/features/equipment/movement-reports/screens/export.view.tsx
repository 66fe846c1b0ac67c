import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { MovementTabs } from '@features/equipment/dispatching/movement-tabs';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { EquipmentMovementReport } from '../equipment-movement-report';
import { EquipmentRequirementsReport } from '../equipment-requirements-report';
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
      <EquipmentRequirementsReport {...days} />
      <EquipmentMovementReport {...days} />
    </PageLayout>
  );
});
