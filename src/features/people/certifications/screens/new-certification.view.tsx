import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { CertificationForm } from '../certification-form';
import { NewCertificationRoute } from './new-certification.route';

export const NewCertificationView = routeView(NewCertificationRoute, ({ modelTask }) => (
  <PageLayout title="New Certification" icon="certification" width="narrow">
    <Loaded from={modelTask}>{(certification) => <CertificationForm certification={certification} />}</Loaded>
  </PageLayout>
));
