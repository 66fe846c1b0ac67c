import { useNavigate, useParam } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { RentalForm } from '../rental-form';

export const NewRentalView = observer(function NewRentalView() {
  const navigate = useNavigate();

  return (
    <PageLayout title="New Rental" icon="key" width="narrow">
      <RentalForm
        brokerId={useParam('branch_id')}
        afterSave={({ id }) => navigate('~equipment-rentals.show', { params: { equipment_rental_id: id } })}
        onCancel={() => navigate('~equipment-rentals')}
      />
    </PageLayout>
  );
});
