import { useRoute } from '@core/router/use-route';
import { toTheEnd } from '@data/persistence/to-the-end';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { checkMayEdit } from '../check-may-edit';
import { EditCertificationRoute } from './edit-certification.route';

export const DeleteCertificationView = observer(function DeleteCertificationView() {
  return (
    <DeletePage
      from={useRoute(EditCertificationRoute).modelTask}
      kind="Certification"
      nameOf={(certification) => certification.certificationType?.name ?? 'this certification'}
      destroy={(certification) =>
        toTheEnd(certification, function* () {
          yield* checkMayEdit(certification);
          yield* certification.destroyRecord();
        })
      }
      successMessage="The certification was successfully destroyed."
      cancelTo="~certifications.show"
      doneTo="~certifications"
    />
  );
});
