import { useRoute } from '@core/router/use-route';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { ChangeSetForm } from '../change-set-form';
import { DunraPage } from './dunra-page';

export const CustomerDunraView = observer(function CustomerDunraView() {
  const { modelTask } = useRoute(CustomerRoute);

  return (
    <DunraPage>
      <Loaded from={modelTask}>{({ id }) => <ChangeSetForm key={id} customerId={id} />}</Loaded>
    </DunraPage>
  );
});
