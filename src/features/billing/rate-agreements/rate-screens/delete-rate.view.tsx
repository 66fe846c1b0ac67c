import { useRoute } from '@core/router/use-route';
import { trySave } from '@data/persistence/try-save';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { AgreementRoute } from '../screens/agreement.route';
import { RateRoute } from './rate.route';

export const DeleteRateView = observer(function DeleteRateView() {
  const agreement = useRoute(AgreementRoute).modelTask.value;

  return (
    <DeletePage
      from={useRoute(RateRoute).modelTask}
      kind="Rate"
      nameOf={(rate) => rate.label}
      cancelTo="~rate-agreements.show.rates.show.edit"
      doneTo="~rate-agreements.show"
      afterDelete={() => agreement && trySave(agreement, {}, { include: 'rates' })}
    />
  );
});
