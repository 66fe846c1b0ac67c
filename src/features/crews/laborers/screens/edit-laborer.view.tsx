import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { LaborerForm } from '../form/laborer-form';
import { EditLaborerRoute } from './laborer-form.route';
import { LaborerRoute } from './laborer.route';

export const EditLaborerView = routeView(EditLaborerRoute, ({ route }) => {
  const person = useRoute(LaborerRoute).modelTask;

  // Reloads after Cancel, too, because a refused save may have saved a part.
  function leave() {
    person.reload();
    route.transitionTo('~laborers.show');
  }

  return (
    <PageLayout title="Edit Laborer" subtitle={person.value?.user.name} icon="laborer" width="narrow">
      <Loaded from={person}>
        {({ user, laborers }) => (
          <LaborerForm
            customerId={route.param('customer_id')}
            userId={user.id}
            laborers={laborers}
            userCredentials={user.userCredentials}
            afterSave={leave}
            onCancel={leave}
          />
        )}
      </Loaded>
    </PageLayout>
  );
});
