import { useService } from '@core/services/use-service';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { CostCodeForm } from '../cost-code-form';

export const NewCostCodeView = observer(function NewCostCodeView() {
  const { customerId, truckerId } = useService(NavHierarchy);

  return (
    <PageLayout title="New Cost Code" icon="cost-code" width="narrow">
      <CostCodeForm owner={customerId ? { customerId } : { truckerId: truckerId ?? '' }} />
    </PageLayout>
  );
});
