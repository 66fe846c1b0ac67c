import { useNavigate, useParam, useRoute } from '@core/router/use-route';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { RentalForm } from '../rental-form';
import { RentalRoute } from './rental.route';

export const EditRentalView = observer(function EditRentalView() {
  const navigate = useNavigate();
  const brokerId = useParam('branch_id');

  return (
    <RecordPage
      from={useRoute(RentalRoute).modelTask}
      title="Edit Rental"
      icon="key"
      width="narrow"
      header={(rental) => ({
        actions: (
          <DeleteBtn model={rental} afterDestroy={() => navigate('~equipment-rentals', { replace: true })} />
        ),
      })}
    >
      {(rental) => (
        <RentalForm
          {...{ brokerId, rental }}
          afterSave={() => navigate('~equipment-rentals')}
          onCancel={() => navigate('~equipment-rentals.show')}
        />
      )}
    </RecordPage>
  );
});
