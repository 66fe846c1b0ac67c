import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { AgreementForm } from '../agreement-form';
import { NewAgreementRoute } from './new-agreement.route';

export const NewAgreementView = routeView(NewAgreementRoute, ({ modelTask }) => (
  <PageLayout title="New Rate Agreement" icon="rate-agreement" width="narrow">
    <Loaded from={modelTask}>{(agreement) => <AgreementForm agreement={agreement} />}</Loaded>
  </PageLayout>
));
