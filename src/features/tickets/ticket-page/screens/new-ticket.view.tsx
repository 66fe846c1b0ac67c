import { useNavigate, useRoute } from '@core/router/use-route';
import { ShiftRoute } from '@features/shifts/frame/shift.route';
import { NewTicketDialog } from '@features/tickets/editing/ticket-dialogs';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';

export const NewTicketView = observer(function NewTicketView() {
  const { modelTask, tenderJobScheduleShiftId } = useRoute(ShiftRoute);
  const navigate = useNavigate();
  const onClose = () => navigate('~shifts.show', { replace: true });

  function afterSave() {
    modelTask.value?.reloadHasManyTask.start('materialTransactions');
    modelTask.value?.reloadHasManyTask.start('timeCards');
    onClose();
  }

  return (
    <PageLayout title="New Ticket" icon="material-transaction" width="narrow">
      <NewTicketDialog shiftId={tenderJobScheduleShiftId} {...{ afterSave, onClose }} />
    </PageLayout>
  );
});
