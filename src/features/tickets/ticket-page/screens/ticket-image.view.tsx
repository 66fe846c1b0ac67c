import { useParam, useRoute } from '@core/router/use-route';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ImageRotation } from '@ui/media/image-rotation';
import { RecordPage } from '@ui/page/record-page';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { TicketRoute } from './ticket.route';

export const TicketImageView = observer(function TicketImageView() {
  const fileId = useParam('file_attachment_id');

  return (
    <RecordPage
      from={useRoute(TicketRoute).modelTask}
      title="Photo"
      icon="material-transaction"
      actions={<BtnLinkTo to="~material-transactions.show">Back to Ticket</BtnLinkTo>}
      header={({ ticketNumber }) => ({ subtitle: ticketNumber && `Ticket ${ticketNumber}` })}
    >
      {(ticket) => {
        const src = ticket.fileAttachments.find(({ id }) => id === fileId)?.bestUrl;
        return src ? (
          <ImageRotation src={src} alt="The paper ticket" />
        ) : (
          <EmptyState title="This ticket has no such photo" />
        );
      }}
    </RecordPage>
  );
});
