import { routeView } from '@core/router/route-view';
import { MovementTabs } from '@features/equipment/dispatching/movement-tabs';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { EquipmentMovementReport } from '../equipment-movement-report';
import { EquipmentRequirementsReport } from '../equipment-requirements-report';
import { MovementExportRoute } from './export.route';

export const MovementExportView = routeView(MovementExportRoute, ({ route, screen }) => {
  const days = { brokerId: route.param('branch_id'), ...screen.period };

  return (
    <PageLayout
      title="Equipment Movement Export"
      subtitle="Which equipment the plans ask for, and where it moves"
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
