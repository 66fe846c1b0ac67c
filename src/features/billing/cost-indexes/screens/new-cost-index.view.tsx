import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { CostIndexForm } from '../cost-index-form';

export const NewCostIndexView = observer(function NewCostIndexView() {
  const navigate = useNavigate();
  const { branchId } = useService(NavHierarchy);

  return (
    <PageLayout title="New Cost Index" icon="trend-up" width="narrow">
      <CostIndexForm brokerId={branchId} onDone={() => navigate('~cost-indexes')} />
    </PageLayout>
  );
});
