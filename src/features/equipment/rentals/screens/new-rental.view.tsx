import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { useNavigate } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { RentalForm } from '../rental-form';

export const NewRentalView = routeView(Route, ({ route }) => {
  const navigate = useNavigate();

  return (
    <PageLayout title="New Rental" icon="key" width="narrow">
      <RentalForm
        brokerId={route.param('branch_id')}
        afterSave={({ id }) => navigate('~equipment-rentals.show', { params: { equipment_rental_id: id } })}
        onCancel={() => navigate('~equipment-rentals')}
      />
    </PageLayout>
  );
});
