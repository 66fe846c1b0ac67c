import { useNavigate, useParam, useRoute } from '@core/router/use-route';
import { EditTicketDialog } from '@features/tickets/editing/ticket-dialogs';
import { observer } from 'mobx-react-lite';
import { TicketRoute } from './ticket.route';
import { TicketView } from './ticket.view';

export const EditTicketView = observer(function EditTicketView() {
  const { modelTask } = useRoute(TicketRoute);
  const ticketId = useParam('material_transaction_id');
  const navigate = useNavigate();
  const onClose = () => navigate('~material-transactions.show', { replace: true });

  function afterSave() {
    modelTask.reload();
    onClose();
  }

  return (
    <>
      <TicketView />
      <EditTicketDialog {...{ ticketId, afterSave, onClose }} />
    </>
  );
});
