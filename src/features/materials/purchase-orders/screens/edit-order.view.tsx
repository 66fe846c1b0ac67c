import { useRoute } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { OrderForm } from '../order-form';
import { OrderRoute } from './order.route';

export const EditOrderView = observer(function EditOrderView() {
  const { params, modelTask } = useRoute(OrderRoute);

  return (
    <PageLayout title="Edit Material Purchase Order" icon="purchase-order" width="narrow">
      <Loaded from={modelTask}>
        {(order) => <OrderForm order={order} brokerId={params.branch_id} customerId={params.customer_id} />}
      </Loaded>
    </PageLayout>
  );
});
