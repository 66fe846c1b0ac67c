import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { InsuranceForm } from '../insurance-form';
import { EditInsuranceRoute } from './edit-insurance.route';

export const EditInsuranceView = routeView(EditInsuranceRoute, ({ modelTask }) => (
  <PageLayout title="Edit Insurance" icon="shield" width="narrow">
    <Loaded from={modelTask}>{(insurance) => <InsuranceForm insurance={insurance} />}</Loaded>
  </PageLayout>
));
