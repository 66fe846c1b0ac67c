import { useRoute } from '@core/router/use-route';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { EditCertificationRoute } from './edit-certification.route';

export const DeleteCertificationView = observer(function DeleteCertificationView() {
  return (
    <DeletePage
      from={useRoute(EditCertificationRoute).modelTask}
      kind="Certification"
      nameOf={(certification) => certification.certificationType?.name ?? 'this certification'}
      successMessage="The certification was successfully destroyed."
      cancelTo="~certifications.show"
      doneTo="~certifications"
    />
  );
});
