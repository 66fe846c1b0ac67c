import { useRoute } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { CertificationForm } from '../certification-form';
import { EditCertificationRoute } from './edit-certification.route';

export const EditCertificationView = observer(function EditCertificationView() {
  return (
    <PageLayout title="Edit Certification" icon="certification" width="narrow">
      <Loaded from={useRoute(EditCertificationRoute).modelTask}>
        {(certification) => <CertificationForm certification={certification} />}
      </Loaded>
    </PageLayout>
  );
});
