import { useRoute } from '@core/router/use-route';
import { AttachmentPage } from '@features/record-controls/attachments/attachment-page';
import { observer } from 'mobx-react-lite';
import { CertificationRoute } from './certification.route';

export const CertificationAttachmentView = observer(function CertificationAttachmentView() {
  return <AttachmentPage from={useRoute(CertificationRoute).modelTask} ownerKind="certification" />;
});
