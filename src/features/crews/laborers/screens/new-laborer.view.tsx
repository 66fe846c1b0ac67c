import { routeView } from '@core/router/route-view';
import { FlashMessages } from '@platform/flash/flash-messages';
import { PageLayout } from '@ui/page/page-layout';
import { LaborerForm } from '../form/laborer-form';
import { NewLaborerRoute } from './laborer-form.route';

export const NewLaborerView = routeView(NewLaborerRoute, ({ route, screen }) => (
  <PageLayout title="New Laborer" icon="laborer" width="narrow">
    <LaborerForm
      customerId={route.param('customer_id')}
      userId={screen.userId || null}
      onCancel={() => route.transitionTo('~laborers')}
      afterSave={(userId) => {
        route.use(FlashMessages).success('Laborer Added');
        route.transitionTo('~laborers.show', { params: { user_id: userId } });
      }}
    />
  </PageLayout>
));
