import { useRoute } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { OrderForm } from '../order-form';

export const NewOrderView = observer(function NewOrderView() {
  const { params } = useRoute();

  return (
    <PageLayout title="New Material Purchase Order" icon="purchase-order" width="narrow">
      <OrderForm brokerId={params.branch_id} customerId={params.customer_id} />
    </PageLayout>
  );
});
