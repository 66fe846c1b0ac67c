import { useRoute } from '@core/router/use-route';
import { AttachmentPage } from '@features/record-controls/attachments/attachment-page';
import { observer } from 'mobx-react-lite';
import { TimeCardRoute } from './time-card.route';

export const CardAttachmentView = observer(function CardAttachmentView() {
  return <AttachmentPage from={useRoute(TimeCardRoute).modelTask} ownerKind="time card" />;
});
