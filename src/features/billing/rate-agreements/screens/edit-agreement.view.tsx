import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { AgreementForm } from '../agreement-form';
import { EditAgreementRoute } from './edit-agreement.route';

export const EditAgreementView = routeView(EditAgreementRoute, ({ modelTask }) => (
  <PageLayout title="Edit Rate Agreement" icon="rate-agreement" width="narrow">
    <Loaded from={modelTask}>{(agreement) => <AgreementForm agreement={agreement} />}</Loaded>
  </PageLayout>
));
